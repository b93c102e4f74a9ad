/*
 * Draws a form button whose press is left wholly to the caller; `disabled` is handed on and also
 * swaps the success fill for the muted one.
 */
import { FormButton } from '@/components/form/FormButton';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';

interface FinishButtonProps {
  disabled?: boolean;
  /**
   * The promise goes to `FormButton` as it is; its result isn't read here.
   */
  onPress(): Promise<unknown>;
}

/** Ends a recording. */
export function FinishButton({ disabled = false, onPress }: FinishButtonProps) {
  const { t } = useAppTranslation();
  return (
    <FormButton
      title={t('t_finish_recording')}
      fill={disabled ? designTokens.TEXT_COLOR_MUTED : designTokens.TEXT_COLOR_SUCCESS}
      disabled={disabled}
      onceSeen
      onPress={onPress}
    />
  );
}
