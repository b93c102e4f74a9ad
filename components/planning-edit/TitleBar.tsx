/*
 * Shows a plan's title in the navigation bar and lets the user change it in place. One piece of
 * state, the typed name, decides between the two looks: it switches the text field, the back icon
 * and what both buttons do. Submitting hands the name to the caller and closes the field only when
 * the caller reports success, while leaving may first have to pass the caller's question.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { router } from 'expo-router';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, TextInput } from 'react-native';
import { fieldStyles } from '@/components/form/field-styles';
import type { EditLock } from '@/components/map-edit/use-edit-lock';
import { NavBar } from '@/components/page/NavBar';
import { useInFront } from '@/components/shell/use-in-front';
import { LARGEST_FRAMED_TEXT } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import type { PlanActions } from './mode';

interface TitleBarProps {
  title: string;
  lock: EditLock;
  /**
   * A result of false keeps the field open with the typed text.
   */
  onRename: NonNullable<PlanActions['rename']>;
  /**
   * When undefined, the back button leaves without asking.
   */
  leaving: PlanActions['leaving'];
}

/**
 * Applied by the input field alone; nothing else in this bar checks the length.
 */
const LONGEST_NAME = 32;

/** The bar of an editor whose title can be changed. */
export function TitleBar({ title, lock, onRename, leaving }: TitleBarProps) {
  const { t } = useAppTranslation();
  const inFront = useInFront();
  /** What the user has typed; undefined while the title just shows. */
  const [name, setName] = useState<string>();
  // Compared with undefined because an emptied field holds "", which still counts as editing.
  const isEditing = name !== undefined;

  const [submit, isSubmitting] = useSingleFlight(async () => {
    // The keyboard's own button works also while the plan loads, which would bring the old name back.
    if (isEditing && !lock.isLocked && (await onRename(name))) setName(undefined);
  });
  // `router.back()` acts on whatever page is on top when it runs. The answer can take a while, so
  // `inFront` is awaited after it and before going back.
  const [leave] = useSingleFlight(async () => {
    if (!leaving?.isDue()) return router.back();
    if ((await leaving.ask()) && (await inFront())) router.back();
  });

  // Covers the field and the right button, but not the back button, which does its own check while
  // a name is being submitted.
  const isDisabled = lock.isLocked || isSubmitting;
  // During editing the back button drops the typed text instead of leaving, and does nothing while
  // the name is on its way. The submit behaviour keeps the field focused, so after a refused name
  // the user can go on typing.
  return (
    <NavBar
      title={title}
      titleField={
        isEditing ? (
          <TextInput
            accessibilityLabel={t('t_please_input_plan_name')}
            placeholder={t('t_please_input_plan_name')}
            placeholderTextColor={designTokens.TEXT_COLOR_MUTED}
            value={name}
            onChangeText={setName}
            onSubmitEditing={submit}
            submitBehavior="submit"
            returnKeyType="done"
            maxLength={LONGEST_NAME}
            maxFontSizeMultiplier={LARGEST_FRAMED_TEXT}
            readOnly={isDisabled}
            autoFocus
            style={[fieldStyles.text, fieldStyles.noOutline, styles.field]}
          />
        ) : undefined
      }
      backIcon={isEditing ? 'close' : undefined}
      onBack={isEditing ? () => isSubmitting || setName(undefined) : leave}
      headerRight={
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t(isEditing ? 't_save' : 't_edit')}
          accessibilityState={{ disabled: isDisabled }}
          disabled={isDisabled}
          hitSlop={8}
          onPress={isEditing ? submit : () => setName(title)}
          style={fading(designTokens.ICON_BUTTON_STYLE, isDisabled && styles.disabled)}
        >
          {isSubmitting ? (
            <ActivityIndicator size="small" color={designTokens.TEXT_COLOR_PRIMARY} />
          ) : (
            <Ionicons
              name={isEditing ? 'checkmark-outline' : 'create-outline'}
              size={isEditing ? 24 : 22}
              color={designTokens.TEXT_COLOR_PRIMARY}
            />
          )}
        </Pressable>
      }
    />
  );
}

/**
 * Android gives text inputs vertical padding of their own; setting it to 0 keeps the text from
 * being cut off within the fixed height of 40.
 */
const styles = StyleSheet.create({
  field: {
    height: 40,
    marginHorizontal: 8,
    paddingHorizontal: 12,
    paddingVertical: 0,
    borderRadius: 10,
    backgroundColor: '#F3F4F6',
    fontSize: 16,
  },
  disabled: { opacity: 0.35 },
});
