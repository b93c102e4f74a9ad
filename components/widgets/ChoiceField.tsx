import { type ReactNode, useState } from 'react';
import { FormItem, FormValue } from '@/components/form/FormItem';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { type Choice, ChoiceSheet } from './ChoiceSheet';

interface ChoiceFieldProps<Value> {
  label: string;
  required?: boolean;
  choices: readonly Choice<Value>[];
  /** The value that is set. */
  chosen: unknown;
  /** Tells what is set where no choice does. */
  text?: string;
  placeholder?: string;
  disabled?: boolean;
  onChoose: (value: Value) => void;
  /** Stands below the field, under the same label. */
  children?: ReactNode;
}

/** A field of a form that is set to one of a list. */
export function ChoiceField<Value>({
  label,
  required,
  choices,
  chosen,
  text = '',
  placeholder,
  disabled = false,
  onChoose,
  children,
}: ChoiceFieldProps<Value>) {
  const { t } = useAppTranslation();
  const [isOpen, setOpen] = useState(false);
  const set = choices.find(({ value }) => value === chosen);
  return (
    <FormItem label={label} required={required}>
      <FormValue
        label={label}
        value={set ? resolveI18nText(set.label, t) : text}
        placeholder={placeholder ?? t('t_please_select')}
        onPress={() => !disabled && setOpen(true)}
      />
      {children}
      <ChoiceSheet
        visible={isOpen}
        title={label}
        choices={choices}
        chosen={chosen}
        onChoose={(value) => {
          setOpen(false);
          onChoose(value);
        }}
        onClose={() => setOpen(false)}
      />
    </FormItem>
  );
}
