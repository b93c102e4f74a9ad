export { UserInfoPage as default } from '@/components/userlist/UserInfoPage';
