import { type ComponentType, Fragment } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { SvgProps } from 'react-native-svg';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { mapEditSvg } from '@/components/widgets/map-edit-svg';
import { Pressable } from '@/components/widgets/Pressable';
import { type TextKey, useAppTranslation } from '@/locales';
import { sceneManager } from '@/src/skiav1/scene/manager';

interface RailAction {
  drawing: ComponentType<SvgProps>;
  label: TextKey;
  disabled?: boolean;
  onPress(): void;
}

/** Beside the map's name on the narrowest windows, in px. */
const WIDTH = 76;
/** In a lower window, in px, larger letters have no room. */
const LOW = 480;

/** Buttons at the right edge of a map. */
export function RailCard({ actions }: { actions: readonly RailAction[] }) {
  const { t } = useAppTranslation();
  const framedScale = useFramedScale();
  const isLow = useWindowDimensions().height < LOW;
  const scale = isLow ? 1 : framedScale;
  return (
    <View style={[styles.card, { width: WIDTH * scale }]}>
      {actions.map(({ drawing: Drawing, label, disabled = false, onPress }, index) => (
        <Fragment key={label}>
          {index > 0 && <View style={styles.divider} />}
          <Pressable
            accessibilityRole="button"
            accessibilityState={{ disabled }}
            disabled={disabled}
            onPress={onPress}
            style={({ pressed }) => [
              styles.button,
              isLow && styles.lowButton,
              (pressed || disabled) && styles.pressed,
            ]}
          >
            <Drawing width={24} height={24} color={disabled ? '#9CA3AF' : '#374151'} />
            <ThemedText
              maxFontSizeMultiplier={scale}
              style={[styles.label, disabled && styles.disabledLabel]}
            >
              {t(label)}
            </ThemedText>
          </Pressable>
        </Fragment>
      ))}
    </View>
  );
}

interface ActionRailProps {
  /** Of the outline under edit. */
  vertices?: { onAdd(): void; onDelete(): void };
  onDelete?(): void;
  onComplete?(): void;
  /** Something is still missing: "complete" shows, but can't be pressed. */
  canComplete?: boolean;
  onCancel?(): void;
  /** How much at the lower edge of the map belongs to others. */
  bottom?: number;
}

/** What can be done with the item under edit: an action that isn't given doesn't show. */
export function ActionRail({
  vertices,
  onDelete,
  onComplete,
  canComplete = true,
  onCancel,
  bottom = 52,
}: ActionRailProps) {
  /** A finger may still drag the item: neither is to come before what that changes. */
  const afterDrag = (action: () => void) => () => sceneManager.afterDrag(action);
  const main: RailAction[] = [];
  if (onDelete) main.push({ drawing: mapEditSvg.Delete, label: 't_delete', onPress: onDelete });
  if (onComplete) {
    const disabled = !canComplete;
    const onPress = afterDrag(onComplete);
    main.push({ drawing: mapEditSvg.Check, label: 't_complete', disabled, onPress });
  }
  if (onCancel) {
    const onPress = afterDrag(onCancel);
    main.push({ drawing: mapEditSvg.Close, label: 't_text_common_cancel', onPress });
  }
  // Only where they have no room below each other: side by side they lie over what is drawn.
  const isLow = useWindowDimensions().height < 100 * (main.length + (vertices ? 2 : 0));
  return (
    <View style={[styles.rail, isLow && styles.lowRail]}>
      <View style={[styles.cards, isLow && styles.lowCards]}>
        {vertices && (
          <RailCard
            actions={[
              { drawing: mapEditSvg.Plus, label: 't_add_point', onPress: vertices.onAdd },
              { drawing: mapEditSvg.Remove, label: 't_delete_point', onPress: vertices.onDelete },
            ]}
          />
        )}
        {main.length > 0 && <RailCard actions={main} />}
      </View>
      {/* Gives way on a low map. */}
      <View style={[styles.foot, { height: bottom }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  rail: {
    position: 'absolute',
    top: 4,
    right: 12,
    bottom: 0,
    justifyContent: 'center',
    gap: 8,
    pointerEvents: 'box-none',
  },
  cards: { gap: 8, pointerEvents: 'box-none' },
  foot: { flexShrink: 1, pointerEvents: 'none' },
  // Between the map's name and what lies over its lower edge.
  lowRail: { justifyContent: 'flex-end' },
  lowCards: { paddingBottom: 8, flexDirection: 'row', alignItems: 'flex-end' },
  card: {
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 12,
    overflow: 'hidden',
    backgroundColor: colors.white,
    boxShadow: '0 2px 4px rgba(17, 24, 39, 0.08)',
  },
  divider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
  button: { paddingHorizontal: 3, paddingVertical: 6, alignItems: 'center', gap: 2 },
  lowButton: { paddingVertical: 3 },
  pressed: { backgroundColor: '#F3F4F6' },
  label: { fontSize: 11, lineHeight: 13, textAlign: 'center', color: '#374151' },
  disabledLabel: { color: '#9CA3AF' },
});
