/*
 * Draws the actions as a row of buttons in one card, which is narrower when there is a single
 * action. It keeps no state: the parent names the running action and gets the pressed item back.
 * The running button shows as busy and is disabled unless it is a stop; the others are not
 * disabled here. Spacing and letters follow the size of the window.
 */
import { Fragment } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { AdaptiveText } from '@/components/widgets/AdaptiveText';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { actionDrawings } from './action-drawings';
import { isStop, type RealtimeActionItem, type RealtimeActionKey } from './task-actions';

interface RealtimeActionBarProps {
  /**
   * Shown in this order. The keys must be unique, as each one identifies its button and its
   * drawing.
   */
  items: readonly RealtimeActionItem[];
  /** What was pressed: only a stop can be pressed again. */
  running?: RealtimeActionKey;
  /**
   * May be called again for a stop that already runs, so the receiver has to bear repeats.
   */
  onPressAction: (item: RealtimeActionItem) => void;
}

/** Narrower windows break the longest words of some languages. */
const ROOMY = 360;
/** In lower ones the tools at the edge of the map reach down to the bar. */
const LOW = 480;

/** Floats at the foot of whatever it stands in. */
export function RealtimeActionBar({ items, running, onPressAction }: RealtimeActionBarProps) {
  const { t } = useAppTranslation();
  const { width, height } = useWindowDimensions();
  // The limit grows with the letters: at a scale of 1 it is 360, at 1.25 a window under 450 counts
  // as narrow.
  const isNarrow = width < ROOMY * useFramedScale();
  return (
    <View style={[styles.dock, height < LOW && styles.besideTools]}>
      <View style={[styles.card, items.length === 1 && styles.single]}>
        {items.map((item, index) => {
          // The capital letter matters: JSX takes a lower-case name for a built-in element.
          const Drawing = actionDrawings[item.key];
          // With nothing running the key is undefined and matches no item.
          const isRunning = item.key === running;
          return (
            <Fragment key={item.key}>
              {index > 0 && <View style={styles.divider} />}
              <Pressable
                accessibilityRole="button"
                always={isStop(item.key)}
                onceSeen={!isStop(item.key) && 'at rest'}
                // Elsewhere it takes another one's place.
                meaning={isStop(item.key) ? undefined : `${index} of ${items.length}`}
                aria-busy={isRunning}
                disabled={isRunning && !isStop(item.key)}
                onPress={() => onPressAction(item)}
                style={fading(styles.action, isNarrow ? styles.byWords : styles.alike)}
              >
                <BusyContent busy={isRunning}>
                  <Drawing width={22} height={22} />
                </BusyContent>
                <AdaptiveText
                  text={t(item.labelKey)}
                  numberOfLines={2}
                  isFramed
                  allowFontScaleDown
                  style={[styles.label, isNarrow && styles.small]}
                />
              </Pressable>
            </Fragment>
          );
        })}
      </View>
    </View>
  );
}

/**
 * The dock spans the width, but box-none lets touches beside the card through to what lies
 * beneath. Later styles win: besideTools widens the right margin from 8 to 64, and single replaces
 * the full width with 148.
 */
const styles = StyleSheet.create({
  dock: {
    position: 'absolute',
    right: 8,
    bottom: 14,
    left: 8,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  besideTools: { right: 64 },
  card: {
    width: '100%',
    maxWidth: 340,
    flexDirection: 'row',
    borderRadius: 16,
    backgroundColor: colors.white,
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.08)',
  },
  single: { width: 148 },
  divider: { alignSelf: 'center', width: 1, height: 28, backgroundColor: colors.border },
  action: {
    minHeight: 56,
    paddingHorizontal: 2,
    paddingVertical: 8,
    alignItems: 'center',
    gap: 4,
  },
  alike: { flex: 1 },
  // The longest word takes what the others leave.
  byWords: { flexGrow: 1, flexShrink: 1 },
  label: { fontSize: 12, lineHeight: 16, textAlign: 'center' },
  small: { fontSize: 11 },
});
