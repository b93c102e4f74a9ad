/*
 * Lets the user pick the app's language from a list and save it. Tapping a row changes local state
 * alone; the save button applies the choice, confirms it unless isQuiet is set, and then goes
 * back.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { BarButton } from '@/components/page/BarButton';
import { ListPage } from '@/components/page/ListPage';
import { useInFront } from '@/components/shell/use-in-front';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { logFailure } from '@/lib/log';
import { useSingleFlight } from '@/lib/use-single-flight';
import { languageTypeList, useAppTranslation } from '@/locales';
import { showAppSuccessToastV2 } from '@/stores/feedback/toasts';

interface LanguageManagementProps {
  /** The texts in the new language say enough. */
  isQuiet?: boolean;
}

export function LanguageManagement({ isQuiet = false }: LanguageManagementProps) {
  const { t, changeLanguage, currentLanguage } = useAppTranslation();
  const [chosen, setChosen] = useState(currentLanguage);
  const inFront = useInFront();

  // A failure is logged and leaves the page open with the choice kept, so the user can save again.
  const [save, saving] = useSingleFlight(async () => {
    try {
      await changeLanguage(chosen);
      // This t was made before the change, so the new language is named explicitly.
      if (!isQuiet) showAppSuccessToastV2(t('t_save_success', { lng: chosen }));
      // The user may have left during the save; going back then would close some other page.
      if (await inFront()) router.back();
    } catch (error) {
      logFailure('[language]', error);
    }
  });

  // The button is not disabled while saving, even once the current language has become the chosen
  // one.
  return (
    <ListPage
      title={t('t_language_setting')}
      headerRight={
        <BarButton
          title={t('t_save')}
          onPress={save}
          disabled={chosen === currentLanguage && !saving}
          busy={saving}
        />
      }
    >
      {languageTypeList.map(({ code, text }) => (
        <ChoiceRow
          key={code}
          label={text}
          chosen={code === chosen}
          onChoose={() => setChosen(code)}
        />
      ))}
    </ListPage>
  );
}
