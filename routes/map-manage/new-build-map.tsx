export { NewBuildMapScreen as default } from '@/components/new-build-map/NewBuildMapScreen';
