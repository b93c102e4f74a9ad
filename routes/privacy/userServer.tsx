export { UserServerScreen as default } from '@/components/privacy/DocumentScreens';
