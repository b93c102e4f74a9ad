/*
 * Draws one plan of the list as a card: a radio area that shows the plan, with round buttons for
 * edit and delete and a start button laid over its lower part. Each press ends in the same
 * `onPress`, with an action name and the plan, so the row decides nothing itself. The returned
 * promise matters: a round button is busy until it settles, while the start button takes its busy
 * state from `isStarting`, which the parent holds.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ComponentProps, memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { PlanTile } from '@/components/plans/PlanTile';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import { parseTime } from '@/lib/parse-time';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import type { PlanningDto } from '@/src/skiav1/converters/types';
import { getPlanIconName, getPlanTypeI18nKey } from '@/src/skiav1/plans/plan-list';

/**
 * The page keeps its handlers in a record keyed by this union, so a new member does not compile
 * until it has a handler there.
 */
export type PlanAction = 'show' | 'start' | 'edit' | 'remove';

interface PlanRowProps {
  plan: PlanningDto;
  isSelected: boolean;
  isStarting: boolean;
  /** The button is busy until this has ended. */
  onPress: (action: PlanAction, plan: PlanningDto) => Promise<unknown>;
}

/**
 * The memo saves work only while the props keep their identity. That is why the page hands down
 * one unchanging `onPress` that finds the latest handlers through a ref.
 */
export const PlanRow = memo(function PlanRow({
  plan,
  isSelected,
  isStarting,
  onPress,
}: PlanRowProps) {
  const { t } = useAppTranslation();
  const { planName, planType, lastUpdated } = plan;
  // If the time cannot be parsed, the raw value is shown as it came; null or undefined becomes an
  // empty text and not the word "null".
  const time = parseTime(lastUpdated, '{y}-{m}-{d} {h}:{i}') || String(lastUpdated ?? '');
  return (
    <View style={[styles.card, isSelected && styles.selected]}>
      <Pressable
        accessibilityRole="radio"
        aria-checked={isSelected}
        onPress={() => onPress('show', plan)}
        style={fading(styles.about)}
      >
        <PlanTile name={getPlanIconName(planType)} />
        <View style={styles.texts}>
          <ThemedText numberOfLines={2} style={styles.name}>
            {planName}
          </ThemedText>
          <View style={styles.details}>
            <ThemedText style={[styles.caption, styles.type]}>
              {t(getPlanTypeI18nKey(planType))}
            </ThemedText>
            <ThemedText style={styles.caption}>{time}</ThemedText>
          </View>
        </View>
      </Pressable>
      <View style={styles.actions}>
        <RoundButton
          icon="create-outline"
          color={designTokens.TEXT_COLOR_SECONDARY}
          label={`${t('t_edit')} ${planName}`}
          onPress={() => onPress('edit', plan)}
        />
        <RoundButton
          icon="trash-outline"
          color={designTokens.TEXT_COLOR_DANGER}
          label={`${t('t_delete')} ${planName}`}
          onPress={() => onPress('remove', plan)}
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${t('t_start_now')} ${planName}`}
          aria-busy={isStarting}
          hitSlop={6}
          onPress={() => onPress('start', plan)}
          style={fading(styles.start)}
        >
          <BusyContent busy={isStarting} color={colors.white}>
            <ThemedText style={styles.startText}>{t('t_start_now')}</ThemedText>
          </BusyContent>
        </Pressable>
      </View>
    </View>
  );
});

interface RoundButtonProps {
  icon: ComponentProps<typeof Ionicons>['name'];
  color: string;
  label: string;
  onPress: () => Promise<unknown>;
}

/**
 * Each button calls the hook for itself, so a deletion under way marks neither the edit button nor
 * other rows as busy.
 */
function RoundButton({ icon, color, label, onPress }: RoundButtonProps) {
  const [press, busy] = useSingleFlight(onPress);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={busy}
      hitSlop={6}
      onPress={press}
      style={fading(styles.round)}
    >
      <BusyContent busy={busy} color={color}>
        <Ionicons name={icon} size={18} color={color} />
      </BusyContent>
    </Pressable>
  );
}

const PADDING = 12;
/**
 * The radio area pads its bottom by 12 + 32 + 10 = 54, and the button row is pulled up by 12 + 32
 * = 44, a round button plus the padding below it. So 10 stay free between the texts and the
 * buttons; both sums must change together.
 */
const ACTIONS = 32;

/**
 * `actions` lies over `about`, hence its `box-none`: the row itself takes no touch, and a press
 * between the buttons reaches the radio beneath.
 */
const styles = StyleSheet.create({
  card: {
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 12,
    backgroundColor: colors.white,
  },
  selected: { borderColor: colors.blue, backgroundColor: '#F7FAFF' },
  // It fills the card: the buttons lie over its lower part.
  about: {
    padding: PADDING,
    paddingBottom: PADDING + ACTIONS + 10,
    gap: 10,
    flexDirection: 'row',
    alignItems: 'center',
  },
  texts: { flex: 1, minWidth: 0 },
  name: designTokens.SECTION_TITLE_TEXT_STYLE,
  details: { columnGap: 8, flexDirection: 'row', flexWrap: 'wrap' },
  type: { flexGrow: 1, flexShrink: 1 },
  caption: { fontSize: 11, lineHeight: 16, color: designTokens.TEXT_COLOR_SECONDARY },
  actions: {
    marginTop: -(PADDING + ACTIONS),
    paddingHorizontal: PADDING,
    paddingBottom: PADDING,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  round: {
    width: ACTIONS,
    height: ACTIONS,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: ACTIONS / 2,
    backgroundColor: '#F3F4F6',
  },
  start: {
    ...designTokens.SMALL_BUTTON_STYLE,
    minWidth: 88,
    marginLeft: 'auto',
    alignItems: 'center',
    backgroundColor: colors.blue,
  },
  startText: { ...designTokens.SMALL_BUTTON_TEXT_STYLE, color: colors.white },
});
