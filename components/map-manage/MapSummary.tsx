/*
 * Draws the part that the rows of cloud maps and of the robot's maps have in common: the picture,
 * the name with its marks, the floor and the time. Both rows prepare their own values and pass
 * them in, so nothing is loaded or decided here beyond which parts to show.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet, type TextProps, View } from 'react-native';
import { MapPicture } from '@/components/map-info/MapPicture';
import { ReturnMapMark } from '@/components/map-info/map-marks';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { withUnit } from '@/lib/values';
import { useAppTranslation } from '@/locales';

interface MapSummaryProps {
  imageUri: string;
  /** The text with the map's name. */
  name: TextProps;
  floor?: string | number;
  /** When the map was made or changed; "" shows none. */
  time?: string;
  /**
   * Shown as a chip with words, whereas isReturnMap adds only a small drawing right after the
   * name.
   */
  isUsed: boolean;
  isReturnMap: boolean;
}

/** What a list tells of a map. */
export function MapSummary({ imageUri, name, floor, time, isUsed, isReturnMap }: MapSummaryProps) {
  const { t } = useAppTranslation();
  // A fragment, so that the picture and the texts become direct children of the caller's row and
  // take its direction and gap. The style stands after the spread name and so replaces one given
  // there. An empty time is turned into false first, as a bare string may not stand in a View.
  return (
    <>
      <MapPicture uri={imageUri} />
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <View style={styles.title}>
            <ThemedText {...name} style={styles.name} />
            {isReturnMap && <ReturnMapMark width={16} height={16} style={styles.mark} />}
          </View>
          {isUsed && (
            <ThemedText isFramed style={styles.chip}>
              {t('t_current_use')}
            </ThemedText>
          )}
        </View>
        <Fact iconName="layers-outline" text={withUnit(floor, 'F')} />
        {!!time && <Fact iconName="time-outline" text={time} />}
      </View>
    </>
  );
}

interface FactProps {
  /**
   * Taken from the icon component's own props, so a name it doesn't know fails at compile time.
   */
  iconName: ComponentProps<typeof Ionicons>['name'];
  text: string;
}

const Fact = ({ iconName, text }: FactProps) => (
  <View style={styles.fact}>
    <Ionicons name={iconName} size={14} color={designTokens.TEXT_COLOR_MUTED} />
    <ThemedText style={styles.factText}>{text}</ThemedText>
  </View>
);

/**
 * The title grows and pushes the chip to the far end of the line. Within it the name shrinks and
 * the mark does not, so a long name wraps before the mark is squeezed.
 */
const styles = StyleSheet.create({
  // A name without a space would else push out what stands beside it.
  texts: { flex: 1, minWidth: 0, gap: 2 },
  // Where a long name leaves no room, the chip stands below it.
  titleLine: {
    marginBottom: 2,
    columnGap: 8,
    rowGap: 2,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
  },
  title: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { ...designTokens.SECTION_TITLE_TEXT_STYLE, flexShrink: 1 },
  mark: { flexShrink: 0 },
  chip: {
    ...designTokens.BADGE_TEXT_STYLE,
    color: colors.tint,
    backgroundColor: '#E8F0FF',
  },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  factText: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: colors.grey },
});
