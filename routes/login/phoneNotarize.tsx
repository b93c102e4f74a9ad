/*
 * Runs the shared recovery code page for a phone number.
 */
import { RecoveryCodePage } from '@/components/login/RecoveryCodePage';

export default function LoginPhoneNotarizePage() {
  return <RecoveryCodePage address="phone" />;
}
