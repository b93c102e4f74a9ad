export { PrivacyScreen as default } from '@/components/privacy/PrivacyScreen';
