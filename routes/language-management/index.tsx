export { LanguageManagement as default } from '@/components/language/LanguageManagement';
