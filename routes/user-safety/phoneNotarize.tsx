export { IdentityCheckPage as default } from '@/components/user-safety/IdentityCheckPage';
