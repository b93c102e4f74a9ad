export { AddUserPage as default } from '@/components/userlist/AddUserPage';
