import { FormButton } from '@/components/form/FormButton';
import { PageFoot } from '@/components/page/PageFoot';
import { useAppTranslation } from '@/locales';

interface ExportBarProps {
  onPress: () => unknown;
  /** An export runs: the button says so, and takes no press. */
  exporting?: boolean;
}

/** The bar at the foot of a report's page. */
export function ExportBar({ onPress, exporting = false }: ExportBarProps) {
  const { t } = useAppTranslation();
  return (
    <PageFoot>
      <FormButton
        title={`${t('t_export')}${exporting ? '...' : ''}`}
        disabled={exporting}
        onPress={async () => void onPress()}
      />
    </PageFoot>
  );
}
