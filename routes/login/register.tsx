export { RegisterPage as default } from '@/components/login/RegisterPage';
