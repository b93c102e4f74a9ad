import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function UserInfoPage() {
  return <PlaceholderScreen />;
}
