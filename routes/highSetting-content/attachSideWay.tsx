export { AttachSideWayScreen as default } from '@/components/high-setting/AttachSideWayScreen';
