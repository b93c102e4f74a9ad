export { ResetPasswordPage as default } from '@/components/login/ResetPasswordPage';
