/*
 * Draws one button per filter and a single sheet that all of them share. A press notes which
 * filter was meant, opens the sheet and measures the row, so that the panel hangs from the row's
 * lower edge. The choices and what is chosen belong to the device list passed in; only the open
 * state, the last filter and the position are kept here. Picking a choice goes back through the
 * list's `choose` and closes the sheet.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { StatePanel } from '@/components/page/StatePanel';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { SheetWindow } from '@/components/widgets/SheetWindow';
import { recordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { FILTERS, isSameChoice } from './device-query';
import type { DeviceList } from './use-device-list';

/** A button for each filter of the device list; its choices unfold below the row. */
export function FilterRow({ of: { choices, chosen, choose } }: { of: DeviceList }) {
  const { t } = useAppTranslation();
  // Measured on each opening. `collapsable={false}` below keeps Android from flattening the view
  // away, which would leave nothing to measure.
  const row = useRef<View>(null);
  const [isOpen, setOpen] = useState(false);
  // Both stay while the panel closes.
  const [filter, setFilter] = useState(FILTERS[0]!);
  // Holds until the first measurement; later openings start from the last one.
  const [top, setTop] = useState(14);

  // Buttons share the row equally until the window gets narrow for the text size. At font scale
  // 1.2 the limit below is 400 * 1.2 = 480, so a window of 414 points sizes its buttons by their
  // text; at scale 1 the same window keeps equal shares.
  const { width, fontScale } = useWindowDimensions();
  const close = () => setOpen(false);
  // Read anew at each render, so a panel opened before the choices have loaded fills when they
  // come. An empty list shows the load's own state, or "empty" once that is "ready".
  const choicesOf = ({ choices: name }: typeof filter) => recordsOf(choices.data?.[name]);
  // The filter is set along with the open state, so the sheet never opens with the choices of the
  // button pressed before.
  const open = (pressed: typeof filter) => {
    dismissKeyboard();
    setFilter(pressed);
    setOpen(true);
    // The row can wrap or move between presses, hence no stored position. A row at 180 that is 52
    // high puts the panel at 232.
    row.current?.measure((_x, _y, _width, height, _pageX, pageY) => setTop(pageY + height));
  };

  return (
    <View ref={row} collapsable={false} style={[styles.row, fontScale > 1 && styles.wrapping]}>
      {FILTERS.map((each) => {
        // Ids are compared as texts, so a chosen 42 finds "42". With no match the button shows the
        // filter's title.
        const choice = choicesOf(each).find(({ id }) => isSameChoice(chosen[each.key], id));
        // The filter outlives the closing, so it cannot tell by itself that its panel is open.
        const opened = isOpen && filter === each;
        return (
          <Pressable
            key={each.key}
            accessibilityRole="button"
            aria-expanded={opened}
            onPress={() => open(each)}
            style={fading(
              styles.button,
              width < 400 * fontScale && (choice ? styles.rest : styles.whole),
            )}
          >
            <ThemedText
              numberOfLines={2}
              style={[
                styles.label,
                width < 350 && styles.small,
                (choice || opened) && styles.highlighted,
              ]}
            >
              {choice?.name ?? t(each.title)}
            </ThemedText>
            <Ionicons
              name={opened ? 'chevron-up' : 'chevron-down'}
              size={12}
              color={choice ? '#0a7ea4' : designTokens.TEXT_COLOR_MUTED}
            />
          </Pressable>
        );
      })}
      <SheetWindow visible={isOpen} onClose={close} animationType="fade" overlayStyle={styles.mask}>
        <Panel top={top} isOpen={isOpen}>
          {choicesOf(filter).map(({ id, name }) => (
            <ChoiceRow
              key={id}
              label={name}
              chosen={isSameChoice(chosen[filter.key], id)}
              onChoose={() => {
                // Tapping the choice that is already set stores null for this filter; the panel
                // closes either way.
                choose(filter.key, id);
                close();
              }}
            />
          ))}
          {choicesOf(filter).length === 0 && (
            <View style={styles.none}>
              <StatePanel
                of={choices.state === 'ready' ? { ...choices, state: 'empty' } : choices}
              />
            </View>
          )}
        </Panel>
      </SheetWindow>
    </View>
  );
}

interface PanelProps {
  /** Of the window, in points. */
  top: number;
  /**
   * Steers the slide only; whether the panel is shown at all is up to the sheet window around it.
   */
  isOpen: boolean;
  children: ReactNode;
}

function Panel({ top, isOpen, children }: PanelProps) {
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  // Starts 10 points too high, so that the first opening has a way to slide.
  const rise = useSharedValue(-10);
  // Runs after a change of `isOpen`: down to 0 on opening, back to -10 on closing, 200 ms each.
  useEffect(() => {
    rise.set(withTiming(isOpen ? 0 : -10, { duration: 200 }));
  }, [isOpen, rise]);
  const slid = useAnimatedStyle(() => ({ transform: [{ translateY: rise.get() }] }));

  // The bottom inset counts as at least 8, and 12 more stay free. Height 800, top 232 and inset 34
  // leave 522, cut to 320; height 400, top 300 and no inset leave 80, raised to 120.
  const room = height - top - Math.max(bottom, 8) - 12;
  return (
    <Animated.View style={[styles.panel, { top, maxHeight: panelHeight(room) }, slid]}>
      <ScrollView
        alwaysBounceVertical={false}
        contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.choices]}
      >
        {children}
      </ScrollView>
    </Animated.View>
  );
}

/** A window with little room below the row still shows a choice or two. */
const panelHeight = (room: number) => Math.min(320, Math.max(120, room));

/**
 * In `choices` the line colour shows through the gaps of 1 point and so divides the rows; `none`
 * needs its own white to cover it.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', columnGap: 4, paddingHorizontal: 8, paddingVertical: 4 },
  wrapping: { flexWrap: 'wrap' },
  button: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 0,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
  },
  // On a small phone a quarter of the row is too little for some titles.
  whole: { flexShrink: 0, flexBasis: 'auto' },
  rest: { flexBasis: 'auto' },
  label: { flexShrink: 1, fontSize: 13, lineHeight: 17, textAlign: 'center' },
  small: { fontSize: 12, lineHeight: 15 },
  highlighted: { color: colors.tint },
  mask: { backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  panel: {
    position: 'absolute',
    left: 0,
    right: 0,
    overflow: 'hidden',
    borderBottomLeftRadius: 16,
    borderBottomRightRadius: 16,
    backgroundColor: colors.white,
  },
  none: { backgroundColor: colors.white },
  choices: { gap: 1, backgroundColor: colors.line },
});
