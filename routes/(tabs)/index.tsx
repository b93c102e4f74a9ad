export { Home as default } from '@/components/tabs/Home';
