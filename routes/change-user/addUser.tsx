export { AddAccountPage as default } from '@/components/change-user/AddAccountPage';
