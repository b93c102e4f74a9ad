import { SwappedButton } from '@/components/form/SwappedButton';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';

interface FinishButtonProps {
  disabled?: boolean;
  onPress(): Promise<unknown>;
}

/** Ends a recording. */
export function FinishButton({ disabled = false, onPress }: FinishButtonProps) {
  const { t } = useAppTranslation();
  return (
    <SwappedButton
      title={t('t_finish_recording')}
      fill={disabled ? designTokens.TEXT_COLOR_MUTED : designTokens.TEXT_COLOR_SUCCESS}
      disabled={disabled}
      onPress={onPress}
    />
  );
}
