/*
 * Runs the shared recovery code page for an email address.
 */
import { RecoveryCodePage } from '@/components/login/RecoveryCodePage';

export default function LoginEmailNotarizePage() {
  return <RecoveryCodePage address="email" />;
}
