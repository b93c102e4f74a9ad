/*
 * Hands the shared method page the two login addresses, phone and email.
 */
import { MethodPage } from '@/components/verify/MethodPage';

export default function VerificationModePage() {
  return <MethodPage phone="/login/phoneNotarize" email="/login/emailNotarize" />;
}
