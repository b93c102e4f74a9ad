/*
 * Runs the shared deletion code page for a phone number.
 */
import { DeletionCodePage } from '@/components/write-off/DeletionCodePage';

export default function PhoneNotarizePage() {
  return <DeletionCodePage address="phone" />;
}
