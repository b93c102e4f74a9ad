export { ChangeUserPage as default } from '@/components/accounts/ChangeUserPage';
