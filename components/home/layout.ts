/*
 * Holds sizes and shadows for the parts of the home.
 */
import type { ViewStyle } from 'react-native';

/** The drawer's panel: its width, and how far it slides. */
export const HOME_DRAWER_PANEL_WIDTH = 320;

/**
 * The radius is half the side, which makes the button a circle.
 */
export const HOME_ICON_BUTTON_STYLE = {
  width: 36,
  height: 36,
  borderRadius: 18,
  alignItems: 'center',
  justifyContent: 'center',
} satisfies ViewStyle;

/**
 * iOS draws the shadow from the shadow values, Android from the elevation, so change them
 * together.
 */
export const HOME_PRIMARY_CARD_SHADOW_STYLE = {
  shadowColor: '#0F172A',
  shadowOffset: { width: 0, height: 8 },
  shadowOpacity: 0.08,
  shadowRadius: 18,
  elevation: 3,
} satisfies ViewStyle;

export const HOME_SECONDARY_CARD_SHADOW_STYLE = {
  shadowColor: '#0F172A',
  shadowOffset: { width: 0, height: 4 },
  shadowOpacity: 0.06,
  shadowRadius: 12,
  elevation: 2,
} satisfies ViewStyle;
