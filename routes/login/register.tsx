export { RegisterPage as default } from '@/components/register/RegisterPage';
