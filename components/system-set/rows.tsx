/*
 * Builds the rows of the system settings on top of the shared ones, and passes their titles and
 * descriptions through translation. The choice and input rows keep only whether their sheet is
 * open. The value belongs to the parent: a pick goes up through a callback, and the row changes
 * once the parent passes a new value down.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ComponentProps, useState } from 'react';
import { TimeWheelPickerSheet } from '@/components/pickers/TimeWheelPickerSheet';
import {
  SectionTitle as PlainSectionTitle,
  SettingToggleRow as PlainToggleRow,
  SettingRow,
} from '@/components/robot-settings/rows';
import { designTokens } from '@/components/theme/tokens';
import { ChoiceSheet } from '@/components/widgets/ChoiceSheet';
import { RowSpinner, RowValue, ValueRow } from '@/components/widgets/ListRow';
import { resolveI18nText, useAppTranslation } from '@/locales';

// Texts that begin with "t_" are translated here; any other shows as it is.

interface RowTexts {
  title: string;
  description?: string;
}

/**
 * A hook, so call it unconditionally in a component. It also hands out translate for texts beyond
 * these two, such as an action row's value or the label of the current option.
 */
function useTexts({ title, description }: RowTexts) {
  const { t } = useAppTranslation();
  const translate = (text: string | undefined) => resolveI18nText(text, t);
  return { translate, texts: { title: translate(title), description: translate(description) } };
}

export const SectionTitle = ({ title }: { title: string }) => (
  <PlainSectionTitle title={useTexts({ title }).texts.title} />
);

/**
 * Title and description are taken out of the props, so the plain row receives them only in
 * translated form; everything else passes through.
 */
export const SettingToggleRow = ({
  title,
  description,
  ...row
}: ComponentProps<typeof PlainToggleRow>) => (
  <PlainToggleRow {...row} {...useTexts({ title, description }).texts} />
);

/** What a row is set to, and the sign of what opens. */
const Setting = ({ text, icon }: { text: string; icon: 'chevron-down' | 'time-outline' }) => (
  <>
    <RowValue text={text} />
    <Ionicons name={icon} size={18} color={designTokens.TEXT_COLOR_MUTED} />
  </>
);

type SettingValue = number | string;

interface SettingChoiceRowProps extends RowTexts {
  value: unknown;
  options: readonly { label: string; value: SettingValue }[];
  /**
   * The row itself is loading or being written: a spinner replaces the value. With disabled the
   * value stays visible, but the row is busy in both cases.
   */
  pending?: boolean;
  /** Another row's request runs. */
  disabled?: boolean;
  onChange: (value: SettingValue) => void;
}

export function SettingChoiceRow({
  value,
  options,
  pending = false,
  disabled = false,
  onChange,
  ...row
}: SettingChoiceRowProps) {
  const { translate, texts } = useTexts(row);
  const [isOpen, setOpen] = useState(false);
  // The comparison is strict: the text "0.2" does not match an option of 0.2. A value that matches
  // no option leaves this undefined, and the row shows "--".
  const current = options.find((option) => option.value === value);
  return (
    <>
      <SettingRow
        {...texts}
        busy={pending || disabled}
        onPress={() => setOpen(true)}
        right={
          pending ? (
            <RowSpinner />
          ) : (
            <Setting text={translate(current?.label) || '--'} icon="chevron-down" />
          )
        }
      />
      <ChoiceSheet
        {...texts}
        visible={isOpen}
        choices={options}
        chosen={value}
        onChoose={onChange}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

interface SettingActionRowProps extends RowTexts {
  value?: string;
  disabled?: boolean;
  onPress: () => void;
}

/**
 * Opens no sheet of its own; what a press does is up to the parent.
 */
export function SettingActionRow({ value, disabled, onPress, ...row }: SettingActionRowProps) {
  const { translate, texts } = useTexts(row);
  return (
    <ValueRow
      label={texts.title}
      description={texts.description}
      value={translate(value)}
      disabled={disabled}
      onPress={onPress}
    />
  );
}

interface SettingInputRowProps extends RowTexts {
  /** "05:30". */
  value?: string;
  placeholder?: string;
  pending?: boolean;
  /**
   * Called with the time confirmed in the picker; closing the sheet only hides it.
   */
  onConfirmValue: (time: string) => void;
}

export function SettingInputRow({
  value = '',
  placeholder = '',
  pending = false,
  onConfirmValue,
  ...row
}: SettingInputRowProps) {
  const { texts } = useTexts(row);
  const [isOpen, setOpen] = useState(false);
  // An empty value falls back to the placeholder, both in the row and as the picker's starting
  // time. With neither, the row shows "--" while the picker starts at 04:00.
  const time = value || placeholder;
  return (
    <>
      <SettingRow
        {...texts}
        busy={pending}
        onPress={() => setOpen(true)}
        right={pending ? <RowSpinner /> : <Setting text={time || '--'} icon="time-outline" />}
      />
      <TimeWheelPickerSheet
        visible={isOpen}
        title={texts.title}
        value={time || '04:00'}
        onConfirm={onConfirmValue}
        onClose={() => setOpen(false)}
      />
    </>
  );
}
