import { useState } from 'react';
import { FormValue } from '@/components/form/FormItem';
import { TimeWheelPickerSheet } from './TimeWheelPickerSheet';

interface TimeFieldProps {
  title: string;
  /** "HH:MM", or with seconds. */
  value: string;
  /** Whether the seconds can be chosen, too. */
  showSecond?: boolean;
  onChange: (time: string) => void;
}

/** A time of day, chosen from wheels. */
export function TimeField({ title, value, showSecond, onChange }: TimeFieldProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <FormValue
        label={title}
        value={value.replace(/^(\d\d:\d\d):00$/, '$1')}
        placeholder={title}
        icon="time-outline"
        onPress={() => setOpen(true)}
      />
      <TimeWheelPickerSheet
        visible={isOpen}
        title={title}
        value={value}
        showSecond={showSecond}
        onConfirm={onChange}
        onClose={() => setOpen(false)}
      />
    </>
  );
}
