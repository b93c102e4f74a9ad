export { ResetPasswordPage as default } from '@/components/recovery/ResetPasswordPage';
