/*
 * Runs the shared deletion code page for an email address.
 */
import { DeletionCodePage } from '@/components/write-off/DeletionCodePage';

export default function EmailNotarizePage() {
  return <DeletionCodePage address="email" />;
}
