/*
 * Draws a bottom sheet with a name field, a radio group of plan types and a button for the next
 * step. It keeps no state of its own: name and type arrive in `plan`, and each change is reported
 * through a callback. The caller has to pass the changed plan back in, or the field and the choice
 * won't follow the user. The name isn't checked here either; the caller does that on "next" and
 * sets `isNameMissing`, which puts the message at the field.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { fieldStyles } from '@/components/form/field-styles';
import { MyInput } from '@/components/form/MyInput';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import type { PlanningTypeOption } from '@/src/skiav1/plans/plan-list';
import type { NewPlan } from './mode';

interface CreateDialogProps {
  visible: boolean;
  plan: NewPlan;
  /** The user has pressed "next" without a name. */
  isNameMissing: boolean;
  /**
   * Each `value` must be unique: it is the row's React key and also decides which row is marked.
   */
  options: PlanningTypeOption[];
  onChangeName: (planName: string) => void;
  onChooseType: (planType: number) => void;
  onClose: () => void;
  /**
   * Handed to the button as it is, so the button receives the promise and can tell when the step
   * has ended.
   */
  onNext: () => Promise<unknown>;
}

/** Asks for the name and the type of a new plan. */
export function CreateDialog({
  visible,
  plan,
  isNameMissing,
  options,
  onChangeName,
  onChooseType,
  onClose,
  onNext,
}: CreateDialogProps) {
  const { t } = useAppTranslation();
  // The close button measures 32, and its `hitSlop` of 6 on each side brings the touch area to 44.
  // In the scroll view, "handled" lets a press on a type take effect while the keyboard is open;
  // by default the first press would only close the keyboard.
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={
        <View style={styles.header}>
          <ThemedText isFramed accessibilityRole="header" style={styles.title}>
            {t('t_create_plan')}
          </ThemedText>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('t_text_common_cancel')}
            hitSlop={6}
            onPress={onClose}
            style={fading(styles.close)}
          >
            <Ionicons name="close" size={18} color={designTokens.TEXT_COLOR_SECONDARY} />
          </Pressable>
        </View>
      }
      footer={<FormButton title={t('t_next')} onPress={onNext} />}
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        alwaysBounceVertical={false}
        contentContainerStyle={styles.body}
      >
        <MyInput
          boxed
          label={t('t_plan_name')}
          placeholder={t('t_plan_name')}
          keyboardType="name"
          maxLength={20}
          value={plan.planName}
          onChangeText={onChangeName}
          error={isNameMissing && t('t_please_input_plan_name')}
        />
        <View accessibilityRole="radiogroup" style={styles.types}>
          <ThemedText style={fieldStyles.label}>{t('t_plan_type')}</ThemedText>
          {options.map(({ value, label }) => {
            // If no option has the plan's type, no row is marked. With options 1 and 2 and a type
            // of 2, only the second is.
            const isChosen = value === plan.planType;
            return (
              <Pressable
                key={value}
                accessibilityRole="radio"
                aria-checked={isChosen}
                onPress={() => onChooseType(value)}
                style={fading(styles.type, isChosen && styles.chosen)}
              >
                <ThemedText style={styles.typeText}>{t(label)}</ThemedText>
              </Pressable>
            );
          })}
        </View>
      </ScrollView>
    </BottomSheetModal>
  );
}

/**
 * `chosen` changes nothing but colours, so a row keeps its size when it is picked and the rows
 * below don't jump. Rows have a minimum height and not a fixed one, which leaves room for labels
 * that wrap.
 */
const styles = StyleSheet.create({
  header: { minHeight: 44, gap: 12, flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, fontSize: 18, lineHeight: 24, fontWeight: '600' },
  close: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: '#F3F4F6',
  },
  body: { paddingVertical: 12, gap: 18 },
  types: { gap: 10 },
  type: {
    minHeight: 48,
    paddingHorizontal: 14,
    paddingVertical: 10,
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 14,
  },
  chosen: { borderColor: colors.blue, backgroundColor: '#F7FAFF' },
  typeText: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
});
