export { PrivacyScreen as default } from '@/components/documents/PrivacyScreen';
