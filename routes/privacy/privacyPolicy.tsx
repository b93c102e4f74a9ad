export { PrivacyPolicyScreen as default } from '@/components/privacy/DocumentScreens';
