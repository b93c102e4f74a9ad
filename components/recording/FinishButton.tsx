import { useEffect, useState } from 'react';
import { FormButton } from '@/components/form/FormButton';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';

/** So long it takes no press that was still meant for the start button in its place, in ms. */
const SECOND_TAP = 500;

interface FinishButtonProps {
  disabled?: boolean;
  onPress(): Promise<unknown>;
}

/** Ends a recording. */
export function FinishButton({ disabled = false, onPress }: FinishButtonProps) {
  const { t } = useAppTranslation();
  const [isNew, setNew] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setNew(false), SECOND_TAP);
    return () => clearTimeout(timer);
  }, []);
  return (
    <FormButton
      title={t('t_finish_recording')}
      fill={disabled ? designTokens.TEXT_COLOR_MUTED : designTokens.TEXT_COLOR_SUCCESS}
      disabled={disabled || isNew}
      onPress={onPress}
    />
  );
}
