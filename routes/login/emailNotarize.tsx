import { RecoveryCodePage } from '@/components/recovery/RecoveryCodePage';

export default function LoginEmailNotarizePage() {
  return <RecoveryCodePage address="email" />;
}
