import { BindAddressPage } from '@/components/register/BindAddressPage';

export default function RegisterPhonePage() {
  return <BindAddressPage address="phone" />;
}
