export { LanguageManagement as default } from '@/components/settings/LanguageManagement';
