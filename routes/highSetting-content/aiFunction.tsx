export { AiFunctionScreen as default } from '@/components/high-setting/AiFunctionScreen';
