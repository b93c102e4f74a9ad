/*
 * Hands the shared method page the two write-off addresses, phone and email.
 */
import { MethodPage } from '@/components/verify/MethodPage';

export default function WriteOffCerificationModePage() {
  return <MethodPage phone="/write-off/phoneNotarize" email="/write-off/emailNotarize" />;
}
