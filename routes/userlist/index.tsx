export { UserlistPage as default } from '@/components/userlist/UserlistPage';
