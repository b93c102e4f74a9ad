export { openLink as redirectSystemPath } from '@/components/shell/open-link';
