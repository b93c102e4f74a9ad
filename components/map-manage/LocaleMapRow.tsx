/*
 * Shows one of the robot's maps as a row that can be swiped to reveal its delete action. It keeps
 * no state: the parent passes the tick and the marks, and gets presses and deletions back through
 * callbacks. While maps are being chosen, the swipe is off and a round tick takes the chevron's
 * place.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { SwipeActionItem } from '@/components/widgets/SwipeActionItem';
import { useAppTranslation } from '@/locales';
import type { MapRow } from './locale-maps';
import { MapSummary } from './MapSummary';

interface LocaleMapRowProps {
  map: MapRow;
  /**
   * This and isReturnMap are no fields of the map: the parent compares its id with those in the
   * robot store.
   */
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
  // As const keeps the icon's name a literal type; as a plain string it might not fit the names
  // the action accepts.
  const remove = {
    key: 'delete',
    label: t('t_delete'),
    iconName: 'trash-outline',
    backgroundColor: '#FF6B6B',
    onPress: onDelete,
  } as const;
  // The test against undefined turns swiping off for unticked rows as well, so one row can't be
  // deleted by a swipe in the middle of a choice.
  return (
    <SwipeActionItem
      actions={[remove]}
      disabled={isTicked !== undefined}
      checked={isTicked}
      onPress={onPress}
      wrapperStyle={styles.frame}
      contentStyle={styles.row}
    >
      <MapSummary
        imageUri={map.imageUri}
        name={{ children: map.mapName, numberOfLines: 2 }}
        floor={map.floorNum}
        time={map.lastUpdated}
        isUsed={isUsed}
        isReturnMap={isReturnMap}
      />
      {isTicked === undefined ? (
        <Chevron />
      ) : (
        <View style={[styles.tick, isTicked && styles.ticked]}>
          {isTicked && <Ionicons name="checkmark" size={14} color={colors.white} />}
        </View>
      )}
    </SwipeActionItem>
  );
}

const styles = StyleSheet.create({
  frame: { borderRadius: 12 },
  row: { ...designTokens.CARD_VIEW_STYLE, gap: 12, flexDirection: 'row', alignItems: 'center' },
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
