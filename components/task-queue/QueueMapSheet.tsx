/*
 * Shows the maps as a radio list in a bottom sheet. It keeps no state of its own: the caller
 * decides whether it is open and which map is marked. A press only reports the id, also for the
 * map already marked, so closing the sheet afterwards is up to the caller.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, View } from 'react-native';
import { MapPicture } from '@/components/map-info/MapPicture';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BottomSheetModal } from '@/components/widgets/BottomSheetModal';
import { Pressable } from '@/components/widgets/Pressable';
import { SheetTitle } from '@/components/widgets/SheetHead';
import { useAppTranslation } from '@/locales';
import { cardStyles } from './plan-card';
import type { QueueMap } from './scene-modes';

interface QueueMapSheetProps {
  visible: boolean;
  maps: readonly QueueMap[];
  /**
   * The marked map. An id that is not in `maps` leaves the rows unmarked.
   */
  mapId: string;
  /**
   * Gets "" for a map without a name.
   */
  nameOf: (name: string) => string;
  onChoose: (mapId: string) => void;
  onClose: () => void;
}

/**
 * The second line of a row joins floor and id: floor 2 of map "a1" reads "2F · a1", and floor 0
 * keeps its digit because only null and undefined are left blank.
 */
export function QueueMapSheet({
  visible,
  maps,
  mapId,
  nameOf,
  onChoose,
  onClose,
}: QueueMapSheetProps) {
  const { t } = useAppTranslation();
  return (
    <BottomSheetModal
      visible={visible}
      onClose={onClose}
      header={<SheetTitle title={t('t_select_map')} />}
    >
      <ScrollView
        showsVerticalScrollIndicator={false}
        style={styles.list}
        contentContainerStyle={styles.rows}
      >
        {maps.map(({ id, name = '', floor, picture }) => (
          <Pressable
            key={id}
            accessibilityRole="radio"
            aria-checked={id === mapId}
            onPress={() => onChoose(id)}
            style={fading(cardStyles.card, styles.row, id === mapId && cardStyles.selected)}
          >
            {picture !== undefined && <MapPicture uri={picture} size={40} />}
            <View style={styles.texts}>
              <ThemedText numberOfLines={2} style={styles.name}>
                {nameOf(name)}
              </ThemedText>
              <ThemedText style={styles.detail}>{`${floor ?? ''}F · ${id}`}</ThemedText>
            </View>
            {id === mapId && <Ionicons name="checkmark" size={20} color={colors.blue} />}
          </Pressable>
        ))}
      </ScrollView>
    </BottomSheetModal>
  );
}

/**
 * The list is as high as its rows until it reaches 360, then it scrolls. Five rows of the least
 * height take 5 * 58 + 4 * 10 = 330 and fit; a sixth makes 398.
 */
const styles = StyleSheet.create({
  list: { flexGrow: 0, maxHeight: 360 },
  rows: { gap: 10 },
  row: { minHeight: 58, paddingHorizontal: 12, paddingVertical: 8, gap: 12 },
  texts: { flex: 1, minWidth: 0 },
  name: designTokens.SECTION_TITLE_TEXT_STYLE,
  detail: { fontSize: 12, lineHeight: 16, color: designTokens.TEXT_COLOR_SECONDARY },
});
