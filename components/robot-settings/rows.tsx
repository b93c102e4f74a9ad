import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps, ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { MyInput, type MyInputProps } from '@/components/form/MyInput';
import { useSentByReturnKey } from '@/components/form/ReturnKeys';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { ListRow, RowSpinner, RowValue, SwitchRow, ValueRow } from '@/components/widgets/ListRow';
import { Pressable, type PressableProps } from '@/components/widgets/Pressable';
import { SegmentedButtons } from '@/components/widgets/SegmentedButtons';
import { useSpokenLabels } from '@/locales/spoken-labels';

// Texts come translated. A control shows the value that it is given, never the touch.

interface RowTexts {
  title: string;
  description?: string;
}

interface Flags {
  /** The request of this control runs. */
  pending?: boolean;
  /** It may not be used now. */
  disabled?: boolean;
}

export const SectionTitle = ({ title }: { title: string }) => (
  <ThemedText accessibilityRole="header" style={styles.sectionTitle}>
    {title}
  </ThemedText>
);

/** Tabs directly below the title, as on other pages, though they scroll with the cards. */
export const SettingTabs = (tabs: ComponentProps<typeof SegmentedButtons>) => (
  <SegmentedButtons {...tabs} style={styles.tabs} />
);

/** A white card, for a grey page. */
export const SettingGroup = ({ children }: { children: ReactNode }) => (
  <View style={styles.group}>{children}</View>
);

export const SettingDivider = () => <View style={styles.divider} />;

interface SettingRowProps extends RowTexts {
  /** Stands at the right end. */
  right?: ReactNode;
  /** Without it the row takes no touch. */
  onPress?: () => void;
  disabled?: boolean;
  /** Takes no touch for a moment, without a look of its own. */
  busy?: boolean;
}

export const SettingRow = ({ title, ...row }: SettingRowProps) => (
  <ListRow label={title} {...row} />
);

interface SettingToggleRowProps extends RowTexts, Flags {
  value: boolean;
  onChange: (value: boolean) => void;
}

export const SettingToggleRow = ({ title, value, onChange, ...row }: SettingToggleRowProps) => (
  <SwitchRow label={title} on={value} onTurn={onChange} {...row} />
);

interface SettingDisclosureRowProps extends RowTexts, Flags {
  /** "--" when empty. */
  value?: string;
  onPress: () => void;
}

export const SettingDisclosureRow = ({ title, value, ...row }: SettingDisclosureRowProps) => (
  <ValueRow label={title} value={value || '--'} {...row} />
);

interface SettingUnreadRowProps extends RowTexts {
  /** It is being read. */
  busy?: boolean;
  onRead: () => void;
}

/** Stands in place of a row whose value couldn't be read: a press reads it again. */
export function SettingUnreadRow({ onRead, busy, ...row }: SettingUnreadRowProps) {
  const spoken = useSpokenLabels();
  return (
    <SettingRow
      {...row}
      busy={busy}
      onPress={() => onRead()}
      right={
        busy ? (
          <RowSpinner />
        ) : (
          <>
            <RowValue text="--" />
            <Ionicons
              name="refresh"
              size={20}
              color={colors.tint}
              accessibilityLabel={spoken('reload')}
            />
          </>
        )
      }
    />
  );
}

interface SettingBlockProps extends Partial<RowTexts> {
  /** Stands at the right end of the block's head. */
  right?: ReactNode;
  children?: ReactNode;
}

/** Room for anything else than a row. */
export const SettingBlock = ({ title, description, right, children }: SettingBlockProps) => (
  <View style={styles.block}>
    {(!!title || !!description || !!right) && (
      <View style={styles.blockHead}>
        <View style={styles.blockTexts}>
          {!!title && <ThemedText style={styles.blockTitle}>{title}</ThemedText>}
          {!!description && (
            <ThemedText style={designTokens.CAPTION_TEXT_STYLE}>{description}</ThemedText>
          )}
        </View>
        {right}
      </View>
    )}
    {children}
  </View>
);

export interface SettingActionButtonProps extends Flags, Pick<PressableProps, 'always'> {
  label: string;
  /** What a screen reader says, where the label alone doesn't tell what the button is about. */
  spokenLabel?: string;
  onPress: () => void;
  /** Red; wins over `ghost`. */
  danger?: boolean;
  /** Light, for what stands beside the main action. */
  ghost?: boolean;
}

export function SettingActionButton({
  label,
  spokenLabel = label,
  onPress,
  pending = false,
  disabled = false,
  danger = false,
  ghost = false,
  always,
}: SettingActionButtonProps) {
  useSentByReturnKey(onPress, pending || disabled, danger || ghost);
  const look = danger ? LOOKS.danger : ghost ? LOOKS.ghost : LOOKS.plain;
  return (
    <Pressable
      always={always}
      accessibilityRole="button"
      accessibilityLabel={spokenLabel}
      aria-busy={pending}
      disabled={disabled || (pending && !always)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: look.fill },
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {/* Keeps the button as wide as it was. */}
      <ThemedText style={[styles.label, { color: look.text }, pending && styles.hidden]}>
        {label}
      </ThemedText>
      {pending && (
        <ActivityIndicator
          size="small"
          color={look === LOOKS.plain ? colors.white : colors.tint}
          style={StyleSheet.absoluteFill}
        />
      )}
    </Pressable>
  );
}

/** Stands in a group while its values load. */
export const SettingLoadingView = ({ text }: { text: string }) => (
  <View accessibilityLiveRegion="polite" aria-busy style={styles.loading}>
    <ActivityIndicator size="large" color={colors.tint} />
    <ThemedText style={designTokens.BODY_SECONDARY_TEXT_STYLE}>{text}</ThemedText>
  </View>
);

interface SettingTextFieldProps
  extends Pick<
    MyInputProps,
    'label' | 'value' | 'placeholder' | 'onChangeText' | 'keyboardType' | 'maxLength'
  > {
  editable?: boolean;
  secureTextEntry?: boolean;
  errorText?: string;
}

export const SettingTextField = ({
  editable = true,
  errorText = '',
  ...field
}: SettingTextFieldProps) => <MyInput {...field} readOnly={!editable} error={errorText} boxed />;

const LOOKS = {
  plain: { fill: colors.tint, text: colors.white },
  ghost: { fill: '#E8F0FE', text: colors.tint },
  danger: { fill: '#FEE2E2', text: designTokens.TEXT_COLOR_DANGER },
};

const styles = StyleSheet.create({
  block: { padding: 16, gap: 12, backgroundColor: colors.white },
  blockHead: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  blockTexts: { flex: 1, gap: 2 },
  blockTitle: { lineHeight: 22 },
  // Nearer to its own card than to the one before.
  sectionTitle: {
    ...designTokens.SECTION_TITLE_TEXT_STYLE,
    marginBottom: -4,
    paddingHorizontal: 4,
  },
  tabs: { marginTop: -8, marginHorizontal: -16, marginBottom: -4 },
  group: { overflow: 'hidden', borderRadius: 12, backgroundColor: colors.white },
  divider: { height: 1, backgroundColor: colors.line },
  button: {
    minWidth: 112,
    minHeight: 44,
    flexShrink: 1,
    paddingHorizontal: 20,
    paddingVertical: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
  },
  pressed: { opacity: 0.8 },
  disabled: { opacity: 0.5 },
  label: { lineHeight: 22, fontWeight: '600', textAlign: 'center' },
  hidden: { opacity: 0 },
  loading: {
    minHeight: 180,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 16,
  },
});
