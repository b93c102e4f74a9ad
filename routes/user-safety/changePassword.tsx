export { ChangePasswordPage as default } from '@/components/user-safety/ChangePasswordPage';
