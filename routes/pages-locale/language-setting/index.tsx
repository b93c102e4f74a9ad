/*
 * Reuses the app's language screen, with its isQuiet flag set.
 */
import { LanguageManagement } from '@/components/language/LanguageManagement';

export default function LanguageSettingScreen() {
  return <LanguageManagement isQuiet />;
}
