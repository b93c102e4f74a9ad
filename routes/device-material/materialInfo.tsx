export { MaterialInfoScreen as default } from '@/components/device-material/MaterialInfoScreen';
