import { StatePanel } from '@/components/page/StatePanel';
import { SettingLoadingView } from '@/components/robot-settings/rows';
import { useAppTranslation } from '@/locales';

interface SectionStateProps {
  loading: boolean;
  read: () => Promise<void>;
}

/** Stands in a section as long as it doesn't know what the robot holds. */
export function SectionState({ loading, read }: SectionStateProps) {
  const { t } = useAppTranslation();
  if (loading) return <SettingLoadingView text={t('t_loading')} />;
  return <StatePanel compact of={{ state: 'failed', reload: read }} />;
}
