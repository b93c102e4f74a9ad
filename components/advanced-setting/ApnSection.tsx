import { SettingGroup, SettingLoadingView } from '@/components/robot-settings/rows';
import { useAppTranslation } from '@/locales';

export function ApnSection() {
  const { t } = useAppTranslation();
  return (
    <SettingGroup>
      <SettingLoadingView text={t('t_pending')} />
    </SettingGroup>
  );
}
