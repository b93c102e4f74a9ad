import { PlaceholderScreen } from '@/components/shell/PlaceholderScreen';

export default function LoginChangePasswordPage() {
  return <PlaceholderScreen title="t_setting_new_password" />;
}
