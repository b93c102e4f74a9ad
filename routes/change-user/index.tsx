export { ChangeUserPage as default } from '@/components/change-user/ChangeUserPage';
