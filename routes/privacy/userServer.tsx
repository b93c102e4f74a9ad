export { UserServerScreen as default } from '@/components/documents/DocumentScreens';
