/*
 * A titled list of two links, to the user agreement and the privacy policy, with its texts taken
 * from the translations.
 */
import { ListPage } from '@/components/page/ListPage';
import { MenuRow } from '@/components/widgets/ListRow';
import { useAppTranslation } from '@/locales';

export function PrivacyScreen() {
  const { t } = useAppTranslation();
  return (
    <ListPage title={t('t_privacy')}>
      <MenuRow label={t('t_user_protocol')} href="/privacy/userServer" />
      <MenuRow label={t('t_privacy_policy')} href="/privacy/privacyPolicy" />
    </ListPage>
  );
}
