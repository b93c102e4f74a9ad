/*
 * Edits a repetition count by two buttons or by typing. While the user types, the digits live in
 * the component and the caller still has the old number; it gets the new one on blur, or when
 * takeOpenRepetition asks for it. For that the field in use registers itself in a module variable,
 * which holds one field at a time. Code that changes or saves the queue calls that function first
 * and then goes on with the new number.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { fieldStyles } from '@/components/form/field-styles';
import { colors } from '@/components/theme/colors';
import { LARGEST_FRAMED_TEXT } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { dismissKeyboard, onKeyboardHidden } from '@/platform/keyboard';
import type { RepetitionChange } from './queue-edits';

interface RepetitionStepperProps {
  value: number;
  /** What it repeats, for screen readers. */
  name: string;
  onChange: (change: RepetitionChange) => void;
}

/** Takes over what stands in the field that the user types in. */
let endTyping: (() => void) | undefined;

/**
 * Comes before all else that changes or saves the queue: a press on a button doesn't take the focus from
 * the field, so the number in it would be lost.
 */
export function takeOpenRepetition() {
  // Cleared before the call, so a second call finds nothing to take. The number goes out before
  // the keyboard does, without waiting for a blur.
  const end = endTyping;
  if (!end) return;
  endTyping = undefined;
  end();
  dismissKeyboard();
}

/** How often a plan is run: by one less or more, or a number that the user types. */
export function RepetitionStepper({ value, name, onChange }: RepetitionStepperProps) {
  const { t } = useAppTranslation();
  const label = useSpokenLabels();
  const field = useRef<TextInput>(null);
  // Undefined while nobody types, and "" once the user has emptied the field; the field then stays
  // empty instead of showing value again.
  const [text, setText] = useState<string>();

  const take = () => {
    // Ends the typing, but text below is still the one of this render.
    setText(undefined);
    // An emptied field leaves the count as it was.
    if (text) onChange(Number(text));
  };
  // Reads the newest text, although the effect below doesn't run again for each digit.
  const takeLatest = useEffectEvent(take);
  const isTyping = text !== undefined;
  useEffect(() => {
    if (!isTyping) return;
    const finish = () => takeLatest();
    endTyping = finish;
    // A keyboard can go while the field keeps the focus; the blur then makes onBlur take the
    // number.
    const stopListening = onKeyboardHidden(() => field.current?.blur());
    return () => {
      // Another field may have registered meanwhile, and its function must stay.
      if (endTyping === finish) endTyping = undefined;
      stopListening();
    };
  }, [isTyping]);

  // Non-digits are dropped, so "1x2" becomes "12". The length limit grows with the value: 3 for
  // 11, but 4 for 1000.
  return (
    <View style={styles.box}>
      <StepButton
        icon="remove"
        label={`${label('less')} ${name}`}
        onPress={() => onChange('less')}
      />
      <TextInput
        ref={field}
        accessibilityLabel={`${t('t_execute_numbers')} ${name}`}
        value={text ?? String(value)}
        onFocus={() => setText(String(value))}
        onChangeText={(next) => setText(next.replace(/\D/g, ''))}
        onBlur={take}
        selectTextOnFocus
        maxFontSizeMultiplier={LARGEST_FRAMED_TEXT}
        maxLength={Math.max(3, String(value).length)}
        keyboardType="number-pad"
        inputMode="numeric"
        returnKeyType="done"
        style={[styles.field, fieldStyles.noOutline]}
      />
      <StepButton icon="add" label={`${label('more')} ${name}`} onPress={() => onChange('more')} />
    </View>
  );
}

interface StepButtonProps {
  icon: 'add' | 'remove';
  label: string;
  onPress: () => void;
}

/**
 * Reacts on 44 points of height, 24 + 10 + 10, but on just 32 of width, as the field is right
 * beside it.
 */
const StepButton = ({ icon, label, onPress }: StepButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={{ top: 10, bottom: 10, left: 4, right: 4 }}
    onPress={onPress}
    style={fading(styles.button)}
  >
    <Ionicons name={icon} size={16} color={designTokens.TEXT_COLOR_PRIMARY} />
  </Pressable>
);

/**
 * Of the 96 points, borders, padding and buttons take 2 + 8 + 48, which leaves 38 for the field.
 */
const styles = StyleSheet.create({
  box: {
    width: 96,
    height: 34,
    paddingHorizontal: 4,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 10,
    backgroundColor: colors.white,
  },
  button: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
  field: {
    flex: 1,
    minWidth: 28,
    height: 32,
    padding: 0,
    fontSize: 14,
    fontWeight: '600',
    textAlign: 'center',
    color: designTokens.TEXT_COLOR_PRIMARY,
  },
});
