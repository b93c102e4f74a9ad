/*
 * Renders one map of the import list as a card with two separate touch areas. The wide one leads
 * to the detail page and carries the whole record in the route, while the button reports to the
 * parent, which opens the dialog. The is_add flag decides whether a badge or the button ends the
 * row, so a map already added can still be viewed but offers no import.
 */
import { StyleSheet, View } from 'react-native';
import type { CloudMapRecord } from '@/api/map';
import { MapPicture } from '@/components/map-info/MapPicture';
import { mapImageUri } from '@/components/map-scene/map-image';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { myServerUrlObj } from '@/config/servers';
import { writeRecordParam } from '@/lib/route-record';
import { useAppTranslation } from '@/locales';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';

interface ImportMapRowProps {
  map: CloudMapRecord;
  /**
   * Only the button calls this. A tap on the rest of the card navigates and leaves the parent's
   * state alone.
   */
  onImport: () => void;
}

/** A tap shows the map before it is imported. */
export function ImportMapRow({ map, onImport }: ImportMapRowProps) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const isLarge = useLargeLetters();
  // Maps in this list are drawn from their avatar address without a version. The address is
  // resolved against the configured server when the picture is rendered.
  const image = { address: map.avatar, version: null };
  // The two touch areas are siblings, not nested, so pressing import does not open the map too.
  // The button's hit area grows upwards, downwards and to the right, but not to the left, where it
  // would reach into the map's area.
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="button"
        onPress={() =>
          handOver(async () => {
            // A record without an id could load neither robots nor plans on the next page, so an
            // error toast is shown and no route is returned. Otherwise writeRecordParam packs the
            // record, and the detail page unpacks it with readRecordParam; the two must stay a
            // pair.
            if (!map.id) return void showAppErrorToastV2(t('t_message_alert_load_failed'));
            return {
              pathname: '/map-manage/import-map-detail',
              params: { item: writeRecordParam(map) },
            };
          })
        }
        style={fading(styles.map, isLarge && styles.wholeLine)}
      >
        <MapPicture uri={mapImageUri(image, myServerUrlObj.baseHttpUrl)} size={48} />
        <View style={[styles.texts, isLarge && styles.besidePicture]}>
          <ThemedText style={styles.name}>{map.name}</ThemedText>
          <ThemedText style={styles.floor}>
            {t('t_belong_floor_symbol')}
            {map.floor}
          </ThemedText>
        </View>
        {!!map.is_add && <ThemedText style={styles.added}>{t('t_added')}</ThemedText>}
      </Pressable>
      {!map.is_add && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${t('t_import_')} ${map.name}`}
          hitSlop={{ top: 8, bottom: 8, right: 16 }}
          onPress={onImport}
          style={fading(styles.import)}
        >
          <ThemedText style={designTokens.SMALL_BUTTON_TEXT_STYLE}>{t('t_import_')}</ThemedText>
        </Pressable>
      )}
    </View>
  );
}

/**
 * The wrapping rests on the flex bases. Normally the map part starts from 150 and grows, leaving
 * room for the button beside it. With large letters its basis is 100%, so the button no longer
 * fits and wraps to a second line, where the automatic left margin keeps it at the right edge.
 */
const styles = StyleSheet.create({
  row: {
    ...designTokens.CARD_VIEW_STYLE,
    paddingVertical: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
  },
  map: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 150,
    paddingVertical: 12,
    gap: 12,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
  },
  // With large letters the button, or what stands in its place, is below.
  wholeLine: { flexBasis: '100%' },
  besidePicture: { flexBasis: '60%' },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 80, gap: 4 },
  name: designTokens.SECTION_TITLE_TEXT_STYLE,
  floor: { fontSize: 13, lineHeight: 18, color: designTokens.TEXT_COLOR_SECONDARY },
  added: {
    ...designTokens.BADGE_TEXT_STYLE,
    marginLeft: 'auto',
    color: designTokens.TEXT_COLOR_SECONDARY,
    backgroundColor: colors.border,
  },
  import: {
    ...designTokens.SMALL_BUTTON_STYLE,
    marginVertical: 8,
    marginLeft: 'auto',
    borderWidth: 1,
    borderColor: colors.tint,
  },
});
