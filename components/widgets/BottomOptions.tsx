import { useEffect, useRef, useState } from 'react';
import { FormValue } from '@/components/form/FormItem';
import { useAppTranslation } from '@/locales';
import { OptionsDialog, type OptionsDialogHandle } from './OptionsDialog';
import { type OptionsProps, optionLabel } from './options';

interface BottomOptionsProps<Item extends object> extends OptionsProps<Item> {
  /** Of the form item that it stands in, for screen readers. */
  label: string;
  modelValue?: Item | null;
  placeholder?: string;
  /** Stands in place of the chosen label. */
  showLabel?: string;
  onGetData?: (item: Item) => void;
}

/** A form field whose choices slide up from the bottom. */
export function BottomOptions<Item extends object>({
  label,
  modelValue,
  placeholder,
  showLabel = '',
  onGetData,
  ...options
}: BottomOptionsProps<Item>) {
  const { t } = useAppTranslation();
  const dialog = useRef<OptionsDialogHandle>(null);
  const [held, setHeld] = useState(modelValue);

  // An emptied value leaves the last choice on show.
  useEffect(() => {
    if (modelValue) setHeld(modelValue);
  }, [modelValue]);

  return (
    <>
      <FormValue
        label={label}
        value={showLabel || (held ? optionLabel(held, options, t) : '')}
        placeholder={placeholder}
        onPress={() => dialog.current?.open()}
      />
      <OptionsDialog
        ref={dialog}
        {...options}
        onChoose={(item) => {
          setHeld(item);
          onGetData?.(item);
        }}
      />
    </>
  );
}
