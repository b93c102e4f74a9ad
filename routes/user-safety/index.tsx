export { UserSafetyPage as default } from '@/components/user-safety/UserSafetyPage';
