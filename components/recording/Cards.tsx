import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';

/** On a lower page the cards may reach down to the tools, px. */
const LOW = 640;
/** And on one as low as this there is no room for the joystick below them. */
const FLAT = 480;

export function usePageHeight() {
  const { top, bottom } = useSafeAreaInsets();
  const height = useWindowDimensions().height - top - bottom;
  return { isLow: height < LOW, isFlat: height < FLAT };
}

interface CardsProps {
  /** Hears how far down they reach, in px from the top of the map. */
  onFoot(foot: number): void;
  children: ReactNode;
}

/** At the top of a map, one below the other. */
export const Cards = ({ onFoot, children }: CardsProps) => {
  const { isLow, isFlat } = usePageHeight();
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => onFoot(layout.y + layout.height)}
      style={[styles.cards, isLow && styles.besideTools, isFlat && styles.besideJoystick]}
    >
      {children}
    </View>
  );
};

interface CardProps {
  children: ReactNode;
  /** For what is to catch the eye; the text is white then. */
  fill?: string;
  align?: ViewStyle['alignSelf'];
  /** A screen reader tells of it when it comes or changes. */
  isNews?: boolean;
}

export const Card = ({ children, fill, align, isNews = false }: CardProps) => (
  <View
    accessibilityLiveRegion={isNews ? 'polite' : 'none'}
    style={[styles.card, { alignSelf: align }, fill && { backgroundColor: fill }]}
  >
    <ThemedText
      isFramed
      style={[styles.text, fill && styles.onFill, align === 'stretch' && styles.centred]}
    >
      {children}
    </ThemedText>
  </View>
);

const styles = StyleSheet.create({
  cards: {
    position: 'absolute',
    top: 16,
    left: 16,
    right: 16,
    gap: 8,
    alignItems: 'flex-start',
    pointerEvents: 'none',
  },
  besideTools: { right: 68 },
  besideJoystick: { right: '55%' },
  card: {
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 12,
    backgroundColor: colors.white,
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.12)',
  },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: colors.ink },
  onFill: { color: colors.white },
  centred: { textAlign: 'center' },
});
