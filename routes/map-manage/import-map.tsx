export { ImportMapScreen as default } from '@/components/import-map/ImportMapScreen';
