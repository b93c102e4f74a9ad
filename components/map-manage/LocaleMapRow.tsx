import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { ReturnMapMark } from '@/components/map-info/map-marks';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { RemotePicture } from '@/components/widgets/RemotePicture';
import { SwipeActionItem } from '@/components/widgets/SwipeActionItem';
import { useAppTranslation } from '@/locales';
import type { MapRow } from './locale-maps';

interface LocaleMapRowProps {
  map: MapRow;
  isUsed: boolean;
  isReturnMap: boolean;
  /** While the user chooses several maps. */
  isTicked?: boolean;
  onPress(): void;
  onDelete(): void;
}

export function LocaleMapRow({
  map,
  isUsed,
  isReturnMap,
  isTicked,
  onPress,
  onDelete,
}: LocaleMapRowProps) {
  const { t } = useAppTranslation();
  const remove = {
    key: 'delete',
    label: t('t_delete'),
    iconName: 'trash-outline',
    backgroundColor: '#FF6B6B',
    onPress: onDelete,
  } as const;
  return (
    <SwipeActionItem
      actions={[remove]}
      disabled={isTicked !== undefined}
      checked={isTicked}
      onPress={onPress}
      wrapperStyle={styles.frame}
      surfaceStyle={styles.surface}
      contentStyle={styles.row}
    >
      <RemotePicture
        uri={map.imageUri}
        placeholder={
          <Ionicons name="map-outline" size={24} color={designTokens.TEXT_COLOR_MUTED} />
        }
        style={styles.picture}
      />
      <View style={styles.middle}>
        <View style={styles.titleLine}>
          <View style={styles.title}>
            <ThemedText numberOfLines={2} style={styles.name}>
              {map.mapName}
            </ThemedText>
            {isReturnMap && <ReturnMapMark />}
          </View>
          {isUsed && <ThemedText style={styles.chip}>{t('t_current_use')}</ThemedText>}
        </View>
        <Fact iconName="layers-outline" text={`${map.floorNum ?? ''}F`} />
        {!!map.lastUpdated && <Fact iconName="time-outline" text={map.lastUpdated} />}
      </View>
      {isTicked === undefined ? (
        <Ionicons name="chevron-forward" size={18} color={designTokens.TEXT_COLOR_MUTED} />
      ) : (
        <View style={[styles.tick, isTicked && styles.ticked]}>
          {isTicked && <Ionicons name="checkmark" size={14} color="#FFFFFF" />}
        </View>
      )}
    </SwipeActionItem>
  );
}

interface FactProps {
  iconName: ComponentProps<typeof Ionicons>['name'];
  text: string;
}

const Fact = ({ iconName, text }: FactProps) => (
  <View style={styles.fact}>
    <Ionicons name={iconName} size={14} color={designTokens.TEXT_COLOR_MUTED} />
    <ThemedText style={styles.factText}>{text}</ThemedText>
  </View>
);

const styles = StyleSheet.create({
  frame: { borderRadius: 12 },
  surface: { backgroundColor: colors.card },
  row: { minHeight: 88, padding: 12, gap: 12, flexDirection: 'row', alignItems: 'center' },
  picture: { width: 56, height: 56, borderRadius: 8, backgroundColor: '#E5E7EB' },
  // A name without a space would else push out what stands beside it.
  middle: { flex: 1, minWidth: 0, gap: 2 },
  // Where a long name leaves no room, the chip stands below it.
  titleLine: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 2, marginBottom: 2 },
  title: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  chip: {
    paddingHorizontal: 8,
    borderRadius: 10,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 20,
    color: colors.tint,
    backgroundColor: '#E4EDFF',
  },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  factText: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: '#6B7280' },
  tick: {
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 1.5,
    borderColor: designTokens.TEXT_COLOR_MUTED,
    alignItems: 'center',
    justifyContent: 'center',
  },
  ticked: { borderColor: colors.tint, backgroundColor: colors.tint },
});
