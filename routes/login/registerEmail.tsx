import { BindAddressPage } from '@/components/register/BindAddressPage';

export default function RegisterEmailPage() {
  return <BindAddressPage address="email" />;
}
