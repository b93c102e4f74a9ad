import Ionicons from '@expo/vector-icons/Ionicons';
import type { Href } from 'expo-router';
import type { ComponentProps, ReactElement, ReactNode } from 'react';
import {
  ActivityIndicator,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { useLargeLetters, useWholeWords } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { AppSwitch, useSwitchRule } from './AppSwitch';

/** What all rows have. */
interface RowProps {
  label: string;
  /** A small text below the label. */
  description?: string;
  /** The name of one, or a drawing. */
  icon?: ComponentProps<typeof Ionicons>['name'] | ReactElement;
  disabled?: boolean;
  /** Over the row's own: another background, a greater height. */
  style?: StyleProp<ViewStyle>;
}

interface PendingRowProps extends RowProps {
  /** A request of this row runs: it shows that in place of its value or switch, and takes no input. */
  pending?: boolean;
}

interface ListRowProps extends RowProps {
  /** Stands at the right end. */
  right?: ReactNode;
  /** Without it the row takes no touch. */
  onPress?: () => void;
  /** Replaces what tells a screen reader of a button. */
  role?: Pick<
    ComponentProps<typeof Pressable>,
    'accessibilityRole' | 'aria-checked' | 'aria-selected'
  >;
  busy?: boolean;
  highlighted?: boolean;
}

/** White, for a grey page. What lies between its rows shows as their dividers. */
export const RowCard = ({ children }: { children: ReactNode }) => (
  <View style={styles.card}>{children}</View>
);

/** What these take of a row. One with an icon opens something, others may have a switch. */
const SWITCH = 52;
const ARROW = 30;

/** Any row: the label at the left, what it is about at the right. */
export function ListRow({
  label,
  description,
  icon,
  disabled = false,
  style,
  right,
  onPress,
  role,
  busy = false,
  highlighted = false,
}: ListRowProps) {
  const isLarge = useLargeLetters();
  const { width } = useWindowDimensions();
  // On a small phone large letters need its room.
  const hasIcon = !!icon && !(isLarge && width < 360);
  // In a card.
  const room = width - (hasIcon ? 98 : 64);
  const { minWidth, maxFontSizeMultiplier } = useWholeWords(
    label,
    styles.label.fontSize,
    room - (icon ? ARROW : SWITCH),
    room,
  );
  const content = (
    <>
      {hasIcon &&
        (typeof icon === 'string' ? (
          <Ionicons name={icon} size={22} color={designTokens.TEXT_COLOR_SECONDARY} />
        ) : (
          icon
        ))}
      <View style={[styles.texts, isLarge && [styles.mostOfRow, { minWidth }]]}>
        <ThemedText
          maxFontSizeMultiplier={maxFontSizeMultiplier}
          style={[styles.label, highlighted && styles.highlighted]}
        >
          {label}
        </ThemedText>
        {!!description && <ThemedText style={styles.description}>{description}</ThemedText>}
      </View>
      {isLarge && right ? <View style={styles.ownLine}>{right}</View> : right}
    </>
  );
  const looks = [styles.row, isLarge && styles.wrapping, style];
  if (!onPress) return <View style={[looks, disabled && styles.disabled]}>{content}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      {...role}
      aria-busy={busy}
      disabled={disabled || busy}
      onPress={onPress}
      style={({ pressed }) => [looks, disabled && styles.disabled, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
}

export const RowSpinner = () => (
  <View style={styles.spinner}>
    <ActivityIndicator size="small" color={colors.tint} />
  </View>
);

/** What a row is set to. It stays whole, up to nearly half of the row; the label gives way. */
export const RowValue = ({ text, lines }: { text: string | number; lines?: number }) => (
  <ThemedText numberOfLines={lines} style={[styles.value, useLargeLetters() && styles.wholeLine]}>
    {text}
  </ThemedText>
);

/** Stands at the end of what opens something. */
export const Chevron = () => (
  <Ionicons name="chevron-forward" size={18} color={designTokens.TEXT_COLOR_MUTED} />
);

interface ValueRowProps extends PendingRowProps {
  /** What is set now: a text, which may take several lines, or an element. */
  value?: ReactNode;
  /** The same on one line, which cuts a long text. */
  note?: string;
  onPress: () => void;
}

/** Tells what is set, and opens where to change it. */
export const ValueRow = ({ value, note, pending = false, ...row }: ValueRowProps) => (
  <ListRow
    {...row}
    busy={pending}
    right={
      pending ? (
        <RowSpinner />
      ) : (
        <>
          {!!note && <RowValue text={note} lines={1} />}
          {typeof value === 'string' || typeof value === 'number'
            ? value !== '' && <RowValue text={value} />
            : value}
          <Chevron />
        </>
      )
    }
  />
);

/** Opens a page. */
export function MenuRow({ href, ...row }: Omit<ValueRowProps, 'onPress'> & { href: Href }) {
  const [handOver] = useHandOver();
  return <ValueRow {...row} onPress={() => handOver(href)} />;
}

interface ChoiceRowProps extends PendingRowProps {
  chosen: boolean;
  onChoose: () => void;
}

/** One of several that exclude each other. */
export const ChoiceRow = ({ chosen, onChoose, pending = false, ...row }: ChoiceRowProps) => (
  <ListRow
    {...row}
    busy={pending}
    highlighted={chosen}
    onPress={onChoose}
    // Android and browsers tell the one, iPhones the other.
    role={{ accessibilityRole: 'radio', 'aria-checked': chosen, 'aria-selected': chosen }}
    right={
      pending ? (
        <RowSpinner />
      ) : (
        chosen && <Ionicons name="checkmark" size={22} color={colors.tint} />
      )
    }
  />
);

interface SwitchRowProps extends PendingRowProps {
  on: boolean;
  onTurn: (on: boolean) => void;
}

/** The switch shows `on`, never the touch: it goes back unless the screen follows. */
export function SwitchRow({ on, onTurn, pending = false, disabled, ...row }: SwitchRowProps) {
  const rule = useSwitchRule(row.label);
  return (
    <ListRow
      {...row}
      right={
        pending ? (
          <RowSpinner />
        ) : (
          <AppSwitch
            rule={rule}
            accessibilityLabel={row.label}
            disabled={disabled}
            value={on}
            onValueChange={onTurn}
            style={disabled && styles.disabled}
          />
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  card: { gap: 1, overflow: 'hidden', borderRadius: 12, backgroundColor: colors.line },
  row: {
    minHeight: 60,
    paddingHorizontal: 16,
    paddingVertical: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    backgroundColor: colors.white,
  },
  pressed: { backgroundColor: colors.pressedCard },
  disabled: { opacity: 0.5 },
  texts: { flexGrow: 1, flexShrink: 1, gap: 2 },
  // With large letters a value that leaves the label too little room goes below it.
  wrapping: { flexWrap: 'wrap', alignContent: 'center' },
  mostOfRow: { flexBasis: '65%' },
  ownLine: {
    maxWidth: '100%',
    marginLeft: 'auto',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  wholeLine: { minWidth: 0, flexShrink: 1, maxWidth: '100%' },
  label: { fontSize: 16, lineHeight: 22 },
  highlighted: { fontWeight: '600', color: colors.tint },
  description: designTokens.CAPTION_TEXT_STYLE,
  value: {
    ...designTokens.BODY_SECONDARY_TEXT_STYLE,
    flexShrink: 0,
    maxWidth: '45%',
    textAlign: 'right',
  },
  // As wide as the switch that it replaces.
  spinner: { minWidth: 40, alignItems: 'center' },
});
