export { LoginScreen as default } from '@/components/sign-in/LoginScreen';
