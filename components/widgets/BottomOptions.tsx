import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';
import { OptionsDialog, type OptionsDialogHandle } from './OptionsDialog';
import { type OptionsProps, optionLabel } from './options';

interface BottomOptionsProps<Item extends object> extends OptionsProps<Item> {
  modelValue?: Item | null;
  placeholder?: string;
  /** Stands in place of the chosen label. */
  showLabel?: string;
  onGetData?: (item: Item) => void;
}

/** A form field whose choices slide up from the bottom. */
export function BottomOptions<Item extends object>({
  modelValue,
  placeholder = '',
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

  const label = showLabel || (held && optionLabel(held, options, t));
  return (
    <>
      <OptionField
        text={label ?? ''}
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

interface OptionFieldProps {
  /** What is chosen, or "". */
  text: string;
  placeholder: string;
  /** After these a longer text is cut. */
  numberOfLines?: number;
  onPress: () => void;
}

/** The field alone, for choices that open in another way. */
export const OptionField = ({ text, placeholder, numberOfLines, onPress }: OptionFieldProps) => (
  <Pressable
    accessibilityRole="button"
    onPress={onPress}
    style={({ pressed }) => [styles.box, pressed && styles.pressed]}
  >
    <ThemedText numberOfLines={numberOfLines} style={[styles.text, !text && styles.placeholder]}>
      {text || placeholder}
    </ThemedText>
    <Ionicons name="chevron-forward" size={16} color="#999" />
  </Pressable>
);

const styles = StyleSheet.create({
  box: {
    minHeight: 44,
    paddingHorizontal: 12,
    paddingVertical: 9,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: 8,
    borderColor: '#E5E7EB',
  },
  pressed: { backgroundColor: '#F9FAFB' },
  text: { flex: 1, color: '#333333' },
  placeholder: { color: '#999999' },
});
