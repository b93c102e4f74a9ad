export { AddAccountPage as default } from '@/components/accounts/AddAccountPage';
