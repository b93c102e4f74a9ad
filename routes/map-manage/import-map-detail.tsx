export { ImportMapDetail as default } from '@/components/import-map/ImportMapDetail';
