import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function PhoneNotarizePage() {
  return <PlaceholderScreen title="t_phone_num_verification" />;
}
