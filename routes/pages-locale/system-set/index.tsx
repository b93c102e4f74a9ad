export { SystemSetScreen as default } from '@/components/system-set/SystemSetScreen';
