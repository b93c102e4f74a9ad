export { PrivacyPolicyScreen as default } from '@/components/documents/DocumentScreens';
