export { SelfCleaningScreen as default } from '@/components/high-setting/SelfCleaningScreen';
