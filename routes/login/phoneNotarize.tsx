import { RecoveryCodePage } from '@/components/recovery/RecoveryCodePage';

export default function LoginPhoneNotarizePage() {
  return <RecoveryCodePage address="phone" />;
}
