import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { AppSwitch } from '@/components/widgets/AppSwitch';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

interface TaskRowProps {
  name: string;
  /** From when to when it runs. */
  time: string;
  /** It ends on the day after its start. */
  endsNextDay: boolean;
  /** Its schedule, its mode and the like. */
  details: readonly string[];
  /** While the user chooses several tasks; the switch and the button then make room. */
  isTicked?: boolean;
  isOn: boolean;
  /** Its start waits for an answer. */
  isStarting: boolean;
  onPress: () => void;
  onTurn: (isOn: boolean) => void;
  onStart: () => void;
}

/**
 * One task of a list. What is pressed lies below the texts, not around them: so a press on the switch
 * or the button reaches nothing else, and screen readers find all three.
 */
export function TaskRow({
  name,
  time,
  endsNextDay,
  details,
  isTicked,
  isOn,
  isStarting,
  onPress,
  onTurn,
  onStart,
}: TaskRowProps) {
  const { t } = useAppTranslation();
  const isSelecting = isTicked !== undefined;
  const isLarge = useLargeLetters();
  return (
    <View style={styles.card}>
      <Pressable
        accessibilityRole={isSelecting ? 'checkbox' : 'button'}
        accessibilityLabel={[name, endsNextDay ? `${time} +1` : time, ...details].join(', ')}
        aria-checked={isTicked}
        onPress={onPress}
        style={({ pressed }) => [StyleSheet.absoluteFill, pressed && styles.pressed]}
      />
      <View style={styles.line}>
        <View aria-hidden style={styles.texts}>
          <ThemedText style={styles.time}>
            {time}
            {endsNextDay && <ThemedText style={styles.nextDay}> +1</ThemedText>}
          </ThemedText>
        </View>
        {!isSelecting && (
          <AppSwitch accessibilityLabel={name} value={isOn} onValueChange={onTurn} />
        )}
      </View>
      <View style={[styles.line, isLarge && !isSelecting && styles.wrapping]}>
        <View aria-hidden style={styles.texts}>
          <ThemedText numberOfLines={2} style={styles.name}>
            {name}
          </ThemedText>
        </View>
        {isSelecting ? (
          <View style={styles.texts}>
            <Ionicons
              name={isTicked ? 'checkbox' : 'square-outline'}
              size={22}
              color={isTicked ? colors.tint : designTokens.TEXT_COLOR_MUTED}
            />
          </View>
        ) : (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`${t('t_start_now')} ${name}`}
            aria-busy={isStarting}
            hitSlop={6}
            onPress={onStart}
            style={({ pressed }) => [styles.start, pressed && styles.startPressed]}
          >
            <BusyContent busy={isStarting}>
              <ThemedText style={designTokens.SMALL_BUTTON_TEXT_STYLE}>
                {t('t_start_now')}
              </ThemedText>
            </BusyContent>
          </Pressable>
        )}
      </View>
      <View aria-hidden style={[styles.texts, styles.details]}>
        {details.map((detail, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a schedule and a mode may have one name
          <View key={i} style={styles.detail}>
            <ThemedText style={styles.detailText}>{detail}</ThemedText>
            {i < details.length - 1 && <View style={styles.bar} />}
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    ...designTokens.CARD_VIEW_STYLE,
    gap: 6,
    overflow: 'hidden',
  },
  pressed: { backgroundColor: colors.pressedCard },
  line: {
    pointerEvents: 'box-none',
    minHeight: 32,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  wrapping: { flexWrap: 'wrap' },
  // Touches go through them to what lies below.
  texts: { pointerEvents: 'none', flexShrink: 1 },
  time: { fontSize: 20, lineHeight: 26, fontWeight: '600', fontVariant: ['tabular-nums'] },
  nextDay: { fontSize: 13, fontWeight: '600', color: colors.tint },
  name: { fontSize: 16, lineHeight: 22 },
  start: {
    ...designTokens.SMALL_BUTTON_STYLE,
    marginLeft: 'auto',
    borderWidth: 1,
    borderColor: colors.tint,
  },
  startPressed: { backgroundColor: '#E3ECFE' },
  details: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 2 },
  detail: { flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  bar: { width: 1, height: 11, marginHorizontal: 8, backgroundColor: '#C7CCD4' },
  detailText: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, flexShrink: 1 },
});
