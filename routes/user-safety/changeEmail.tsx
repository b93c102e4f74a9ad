/*
 * Runs the shared page for a new address, here email.
 */
import { NewAddressPage } from '@/components/user-safety/NewAddressPage';

export default function ChangeEmailPage() {
  return <NewAddressPage address="email" />;
}
