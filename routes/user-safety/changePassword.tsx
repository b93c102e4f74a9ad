import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function ChangePasswordPage() {
  return <PlaceholderScreen title="t_pwd_setting" />;
}
