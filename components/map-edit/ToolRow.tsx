import { type ComponentType, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { SvgProps } from 'react-native-svg';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { type TextKey, useAppTranslation } from '@/locales';

interface ToolRowProps<Key extends number | string> {
  tools: readonly { key: Key; label: TextKey }[];
  /** In the one colour that they are given. */
  drawings: Readonly<Record<Key, ComponentType<SvgProps>>>;
  /** Another than these is none. */
  selected?: number | string;
  disabled?: boolean;
  onSelect(key: Key): void;
}

/** Two lines hold the longest labels, none of whose words is broken. */
const WIDEST = 120;

/** What can be placed on a map, below it. */
export function ToolRow<Key extends number | string>({
  tools,
  drawings,
  selected,
  disabled = false,
  onSelect,
}: ToolRowProps<Key>) {
  const { t } = useAppTranslation();
  const scale = useFramedScale();
  const scroller = useRef<ScrollView>(null);
  const [viewport, setViewport] = useState(0);
  const [places] = useState(() => new Map<number | string, { x: number; width: number }>());
  // Also one that was chosen by a tap on the map.
  useEffect(() => {
    const place = selected === undefined ? undefined : places.get(selected);
    if (!place || viewport === 0) return;
    const x = Math.max(place.x + place.width / 2 - viewport / 2, 0);
    scroller.current?.scrollTo({ x, animated: true });
  }, [selected, viewport, places]);
  return (
    <ScrollView
      ref={scroller}
      horizontal
      onLayout={({ nativeEvent }) => setViewport(nativeEvent.layout.width)}
      // With larger letters the edge may lie just between two tools.
      showsHorizontalScrollIndicator={scale > 1}
      persistentScrollbar
      onContentSizeChange={() => scroller.current?.flashScrollIndicators()}
      style={editBand.band}
      contentContainerStyle={[editBand.content, styles.tools, disabled && styles.disabled]}
    >
      {tools.map(({ key, label }) => {
        const Drawing: ComponentType<SvgProps> = drawings[key];
        const isSelected = key === selected;
        return (
          <Pressable
            key={key}
            accessibilityRole="button"
            accessibilityState={{ selected: isSelected, disabled }}
            disabled={disabled}
            onPress={() => onSelect(key)}
            onLayout={({ nativeEvent }) => places.set(key, nativeEvent.layout)}
            style={fading(
              styles.tool,
              { maxWidth: WIDEST * scale },
              isSelected && styles.selectedTool,
            )}
          >
            <View style={[styles.well, isSelected && styles.selectedWell]}>
              <Drawing width={24} height={24} color={isSelected ? colors.deepBlue : colors.grey} />
            </View>
            <ThemedText isFramed style={[styles.label, isSelected && styles.selectedLabel]}>
              {t(label)}
            </ThemedText>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

/** The band below the map: a row that takes the place of another leaves the map its size. */
export const editBand = StyleSheet.create({
  band: {
    flexGrow: 0,
    flexShrink: 0,
    minHeight: 104,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
    backgroundColor: colors.white,
  },
  content: {
    flexGrow: 1,
    justifyContent: 'center',
    alignItems: 'center',
    paddingHorizontal: 8,
    paddingVertical: 6,
    gap: 4,
  },
});

const styles = StyleSheet.create({
  disabled: { opacity: 0.55 },
  /** Their symbols in one line, whether a label has one line or two. */
  tools: { alignItems: 'flex-start' },
  tool: {
    minWidth: 78,
    paddingHorizontal: 4,
    paddingVertical: 6,
    gap: 4,
    alignItems: 'center',
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: 12,
  },
  selectedTool: { borderColor: '#8CB5FF', backgroundColor: '#EAF2FF' },
  well: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#F3F4F6',
  },
  selectedWell: { backgroundColor: '#D6E4FF' },
  label: { fontSize: 12, lineHeight: 15, textAlign: 'center', color: '#374151' },
  selectedLabel: { color: '#1D4ED8' },
});
