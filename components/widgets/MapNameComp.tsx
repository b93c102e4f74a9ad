/*
 * Lays a small card with a map icon and the map's name over its parent. Without
 * `onPressEditMapInfo` it is mere text: disabled, with the role of a text and without an action
 * icon. With it the whole card is the button, not just the icon.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useFramedScale } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';

interface MapNameCompProps {
  mapName: string;
  onPressEditMapInfo?: () => void;
  /** "" shows none. */
  actionIconName?: ComponentProps<typeof Ionicons>['name'] | '';
}

/** The card in a map panel's top left corner. */
export function MapNameComp({
  mapName,
  onPressEditMapInfo,
  actionIconName = 'create-outline',
}: MapNameCompProps) {
  // Leaves room for the buttons at the other edge.
  const maxWidth = `${100 - 32 * useFramedScale()}%` as const;
  // The width shrinks as letters grow: a scale of 1 leaves 68 % of the parent, one of 1.5 leaves
  // 52 %. The const assertion keeps the type a number followed by "%", which styles accept where a
  // plain string would fail the type check.
  return (
    <Pressable
      accessibilityRole={onPressEditMapInfo ? 'button' : 'text'}
      disabled={!onPressEditMapInfo}
      onPress={onPressEditMapInfo}
      style={({ pressed }) => [styles.card, { maxWidth }, pressed && styles.pressed]}
    >
      <Ionicons name="map-outline" size={18} color={colors.blue} />
      <ThemedText isFramed numberOfLines={2} style={styles.name}>
        {mapName}
      </ThemedText>
      {onPressEditMapInfo && actionIconName && (
        <Ionicons name={actionIconName} size={18} color={colors.grey} />
      )}
    </Pressable>
  );
}

/**
 * Being absolute, the card takes no room in its parent's layout.
 */
const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    top: 16,
    left: 16,
    minHeight: 44,
    paddingHorizontal: 12,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: 8,
    borderColor: colors.border,
    backgroundColor: 'rgba(255, 255, 255, 0.96)',
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.08)',
  },
  pressed: { backgroundColor: '#F3F4F6' },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600', color: colors.ink },
});
