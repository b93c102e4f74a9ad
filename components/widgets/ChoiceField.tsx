/*
 * Shows the label of the current choice in a form row and opens a sheet with the whole list on a
 * press. Only whether the sheet is open is kept here; the value belongs to the owner, who gets a
 * new one through `onChoose` and hands it back as `chosen`.
 */
import { useState } from 'react';
import { FormItem, FormValue } from '@/components/form/FormItem';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { type Choice, ChoiceSheet } from './ChoiceSheet';

interface ChoiceFieldProps<Value> {
  label: string;
  required?: boolean;
  choices: readonly Choice<Value>[];
  /** The value that is set. */
  chosen: unknown;
  disabled?: boolean;
  onChoose: (value: Value) => void;
}

/** A field of a form that is set to one of a list. */
export function ChoiceField<Value>({
  label,
  required,
  choices,
  chosen,
  disabled = false,
  onChoose,
}: ChoiceFieldProps<Value>) {
  const { t } = useAppTranslation();
  const [isOpen, setOpen] = useState(false);
  // Stays undefined when no choice is strictly equal to `chosen`; the field then gets '' as its
  // value.
  const set = choices.find(({ value }) => value === chosen);
  return (
    <FormItem label={label} required={required}>
      <FormValue
        label={label}
        value={set ? resolveI18nText(set.label, t) : ''}
        placeholder={t('t_please_select')}
        onPress={() => !disabled && setOpen(true)}
      />
      <ChoiceSheet
        visible={isOpen}
        title={label}
        choices={choices}
        chosen={chosen}
        onChoose={onChoose}
        onClose={() => setOpen(false)}
      />
    </FormItem>
  );
}
