/*
 * Runs the shared page for binding an address, here email.
 */
import { BindAddressPage } from '@/components/login/BindAddressPage';

export default function RegisterEmailPage() {
  return <BindAddressPage address="email" />;
}
