import { StyleSheet, View } from 'react-native';
import { ChipRow, type EditChip } from '@/components/map-edit/ChipRow';
import type { Load } from '@/components/page/use-load';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { Pressable } from '@/components/widgets/Pressable';
import { type TextKey, useAppTranslation } from '@/locales';
import type { GraphicKind } from '@/src/skiav1/graphics/types';
import { geometryDrawings } from './zone-drawings';
import { geometriesOf, type ZoneGeometry, ZoneType } from './zone-rules';

interface ZoneChoiceProps {
  /** The chosen type of zone, or that of the zone in hand. */
  type?: number;
  geometry?: GraphicKind;
  /** Geometries show, but can't be chosen. */
  disabled: boolean;
  onGeometry(geometry: ZoneGeometry): void;
  /** The devices of automatic gates. */
  gates: Load<EditChip[]>;
  gateId?: string;
  onGate(id: string): void;
}

/** Over the lower edge of the map: how a zone is drawn, or which device opens a gate. */
export function ZoneChoice({
  type,
  geometry,
  disabled,
  onGeometry,
  gates,
  gateId,
  onGate,
}: ZoneChoiceProps) {
  const { t } = useAppTranslation();
  const geometries = geometriesOf(type);
  if (geometries.length === 0) return null;
  return (
    <View style={styles.place}>
      <View style={styles.card}>
        {type === ZoneType.ENTRANCE ? (
          <ChipRow chips={gates} selectedIds={gateId ? [gateId] : []} onPress={onGate} />
        ) : (
          <View style={[styles.row, disabled && styles.disabled]}>
            {geometries.map((each) => {
              const Drawing = geometryDrawings[each];
              const isSelected = each === geometry;
              return (
                <Pressable
                  key={each}
                  accessibilityRole="button"
                  accessibilityLabel={t(LABELS[each])}
                  accessibilityState={{ selected: isSelected, disabled }}
                  disabled={disabled}
                  onPress={() => onGeometry(each)}
                  style={fading(styles.button, isSelected && styles.selected)}
                >
                  <Drawing
                    width={28}
                    height={28}
                    color={isSelected ? colors.deepBlue : colors.grey}
                  />
                </Pressable>
              );
            })}
          </View>
        )}
      </View>
    </View>
  );
}

const LABELS: Record<ZoneGeometry, TextKey> = {
  polygon: 't_polygon',
  rect: 't_rectangle',
  ellipse: 't_shape_edit_circle',
  line: 't_line_segment',
};

const styles = StyleSheet.create({
  // The buttons of the map stand to the right.
  place: {
    position: 'absolute',
    right: 88,
    bottom: 8,
    left: 16,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  card: {
    maxWidth: '100%',
    minHeight: 56,
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 12,
    overflow: 'hidden',
    backgroundColor: colors.white,
    boxShadow: '0 2px 4px rgba(17, 24, 39, 0.08)',
  },
  row: { flexDirection: 'row', padding: 4, gap: 4 },
  disabled: { opacity: 0.55 },
  button: {
    width: 46,
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
  },
  selected: { backgroundColor: '#EAF2FF' },
});
