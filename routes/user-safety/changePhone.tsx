/*
 * Runs the shared page for a new address, here phone.
 */
import { NewAddressPage } from '@/components/user-safety/NewAddressPage';

export default function ChangePhonePage() {
  return <NewAddressPage address="phone" />;
}
