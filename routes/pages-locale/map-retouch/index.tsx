import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function MapRetouchScreen() {
  return <PlaceholderScreen />;
}
