/*
 * Runs the shared page for binding an address, here phone.
 */
import { BindAddressPage } from '@/components/login/BindAddressPage';

export default function RegisterPhonePage() {
  return <BindAddressPage address="phone" />;
}
