import { Children, memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTextScale } from '@/components/theme/letters';
import { SwitchRow, ValueRow } from '@/components/widgets/ListRow';
import { useAppTranslation } from '@/locales';
import {
  SettingActionButton,
  type SettingActionButtonProps,
  SettingDivider,
  SettingGroup,
} from './rows';
import { SettingSliderRow, type SettingSliderRowProps } from './ValueSlider';

/*
 * The same look for pages that edit a form: a value that is missing stays empty. Each piece is drawn
 * anew only for a new property, so callbacks should stay the same.
 */

export const SettingCard = SettingGroup;
export const CardDivider = SettingDivider;

interface Flags {
  pending?: boolean;
  disabled?: boolean;
}

interface CardSliderRowProps extends Omit<SettingSliderRowProps, 'onChange' | 'onEnd'> {
  onValueChange: (value: number) => void;
  /** Once, when the finger lifts. */
  onSlideEnd?: (value: number) => void;
}

export const CardSliderRow = ({ onValueChange, onSlideEnd, ...row }: CardSliderRowProps) => (
  <SettingSliderRow onChange={onValueChange} onEnd={onSlideEnd} {...row} />
);

interface CardToggleRowProps extends Flags {
  label: string;
  value: boolean;
  onValueChange: (value: boolean) => void;
}

export const CardToggleRow = memo(({ value, onValueChange, ...row }: CardToggleRowProps) => (
  <SwitchRow on={value} onTurn={onValueChange} {...row} />
));

interface CardDisclosureRowProps extends Flags {
  label: string;
  value?: string;
  onPress: () => void;
}

export const CardDisclosureRow = memo((row: CardDisclosureRowProps) => <ValueRow {...row} />);

export const CardActionButton = memo((button: Omit<SettingActionButtonProps, 'danger'>) => (
  <SettingActionButton {...button} />
));

export function CardActionRow({ children }: { children: ReactNode }) {
  const maxWidth = 176 * useTextScale();
  return (
    <View style={styles.actions}>
      {Children.map(children, (button) => (
        <View style={[styles.action, { maxWidth }]}>{button}</View>
      ))}
    </View>
  );
}

interface RestoreSaveRowProps {
  /** Of `useChanges`, with "restore" and "save" as keys: while one runs, both buttons wait. */
  isPending: (key: string) => boolean;
  canSave?: boolean;
  onRestore: () => void;
  onSave: () => void;
}

/** The end of a form that the robot also has defaults for. */
export function RestoreSaveRow({
  isPending,
  canSave = true,
  onRestore,
  onSave,
}: RestoreSaveRowProps) {
  const { t } = useAppTranslation();
  const busy = isPending('restore') || isPending('save');
  return (
    <CardActionRow>
      <CardActionButton
        ghost
        label={t('t_restore_default')}
        disabled={busy}
        pending={isPending('restore')}
        onPress={onRestore}
      />
      <CardActionButton
        label={t('t_save')}
        disabled={busy || !canSave}
        pending={isPending('save')}
        onPress={onSave}
      />
    </CardActionRow>
  );
}

const styles = StyleSheet.create({
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: 12,
    padding: 16,
  },
  // Equally wide, also where long words need one above the other.
  action: { flexGrow: 1, flexShrink: 1 },
});
