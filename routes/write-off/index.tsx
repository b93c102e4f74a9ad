export { WriteOffPage as default } from '@/components/write-off/WriteOffPage';
