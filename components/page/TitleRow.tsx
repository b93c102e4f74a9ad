import { type ReactNode, useState } from 'react';
import {
  type LayoutChangeEvent,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { LETTER_WIDTH, longestWord, useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';

/**
 * Of the window's width: for a short title, or for a longer one in whole words and three lines at most, and for
 * what lies around the row.
 */
const leastWidth = (title: string, fontSize: number) =>
  44 +
  Math.max(
    Math.min(12 * title.length, 98),
    LETTER_WIDTH * fontSize * Math.max(longestWord(title), title.length / 3),
  );

/** A name may hold line breaks, and must leave the page its room. */
export const MOST_LINES = 4;

interface TitleRowProps {
  title: string;
  /** After these it is cut. */
  titleLines?: number;
  /** In the place of the title. */
  field?: ReactNode;
  titleStyle: StyleProp<TextStyle>;
  subTitle?: string;
  left: ReactNode;
  right: ReactNode;
  /** The least width of both ends. */
  endWidth?: number;
  style?: StyleProp<ViewStyle>;
}

/**
 * A title in the middle: both ends take the room of the wider one. Where long words leave too little
 * between them, it stands above.
 */
export function TitleRow({
  title,
  titleLines = MOST_LINES,
  field,
  titleStyle,
  subTitle,
  left,
  right,
  endWidth = 0,
  style,
}: TitleRowProps) {
  const [width, setWidth] = useState(endWidth);
  const scale = useFramedScale();
  const room = useWindowDimensions().width - 2 * width;
  const above = room < leastWidth(title, designTokens.HEADER_TITLE_STYLE.fontSize * scale);
  const measure = ({ nativeEvent }: LayoutChangeEvent) =>
    setWidth((held) => Math.max(held, nativeEvent.layout.width));

  const titleText = (
    <View style={[styles.middle, width > endWidth && styles.besideWords, above && styles.above]}>
      {field ??
        (title !== '' && (
          <ThemedText
            accessibilityRole="header"
            numberOfLines={titleLines}
            isFramed
            style={titleStyle}
          >
            {title}
          </ThemedText>
        ))}
      {subTitle !== undefined && (
        <ThemedText numberOfLines={MOST_LINES} isFramed style={styles.subTitle}>
          {subTitle}
        </ThemedText>
      )}
    </View>
  );
  // Only a title between them needs ends of one width.
  const end = { minWidth: above ? 0 : width };
  return (
    <View style={[style, styles.row]}>
      {above && titleText}
      <View style={[styles.left, end]}>
        <View onLayout={measure}>{left}</View>
      </View>
      {!above && titleText}
      <View style={[styles.right, end]}>
        <View onLayout={measure}>{right}</View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'space-between',
  },
  middle: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  /** An icon has room of its own around it. */
  besideWords: { paddingHorizontal: 6 },
  above: { flexBasis: '100%', paddingHorizontal: 0 },
  subTitle: {
    ...designTokens.HELPER_TEXT_STYLE,
    lineHeight: 16,
    minHeight: 16,
    textAlign: 'center',
  },
  left: { alignItems: 'flex-start' },
  right: { alignItems: 'flex-end' },
});
