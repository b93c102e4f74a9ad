import { StyleSheet } from 'react-native';

/** What the layers over a window have in common. */
export const layerStyles = StyleSheet.create({
  window: { ...StyleSheet.absoluteFill },
  letsTouchesThrough: { pointerEvents: 'none' },
  takesTouchesOnCardsOnly: { pointerEvents: 'box-none' },
  shadow: { boxShadow: '0 8px 28px rgba(15, 23, 42, 0.16)' },
});
