/*
 * Holds the shared colours and styles that screens draw with, in three groups: plain colours, view
 * styles and text styles. They are merged into the flat `designTokens`, and a second set is made
 * from that by replacing the padding of the sheet card. Both merges are shallow, so the two sets
 * share their other style objects, and changing one in place would change it for both. The type of
 * the second set is that of the first, which keeps their names equal.
 */
import type { TextStyle, ViewStyle } from 'react-native';
import { colors } from './colors';

/**
 * Stands apart because SHEET_TITLE_STYLE spreads it too, and an object literal can't refer to its
 * own entries while it is being built.
 */
const BODY_PRIMARY_TEXT_STYLE = { fontSize: 16, lineHeight: 22, color: colors.ink };

/**
 * On a window 1000 points wide this takes 640 and stands in the middle; on one of 390 it fills the
 * width. Without `as const` the words would widen to `string`, which ViewStyle doesn't accept.
 */
const COLUMN_VIEW_STYLE = { width: '100%', maxWidth: 640, alignSelf: 'center' } as const;

/**
 * These are strings, not styles, so they go into a style as its `color` or into a prop. A name
 * must differ from those of the two groups below: in the merge a later entry silently replaces an
 * earlier one of the same name.
 */
const colorTokens = {
  TEXT_COLOR_PRIMARY: colors.ink,
  TEXT_COLOR_SECONDARY: colors.grey,
  TEXT_COLOR_MUTED: '#9CA3AF',
  TEXT_COLOR_HINT: '#888888',
  TEXT_COLOR_WHITE: colors.white,
  TEXT_COLOR_DANGER: '#EF4444',
  TEXT_COLOR_SUCCESS: '#16A34A',
  TEXT_COLOR_BRAND: '#5a89df',
  TEXT_COLOR_BRAND_LIGHT: '#5a89df',
  SWITCH_FALSE_COLOR: '#E8E8E8',
  SWITCH_TRUE_COLOR: '#8CB5FF',
};

/**
 * `satisfies` checks the entries against ViewStyle but keeps their exact names, so a misspelt
 * token is a type error where it is used. Both header sides are 80 wide, which keeps a title
 * between them in the middle: a header of 390 leaves it 390 - 2 * 12 - 2 * 80 = 206. The small
 * button has a least height instead of a fixed one, so it can grow with its letters; at 32 its
 * radius of 16 makes the ends round.
 */
const viewTokens = {
  HEADER_CARD_STYLE: {
    height: 56,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  HEADER_SIDE_LEFT_STYLE: {
    width: 80,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
  },
  HEADER_SIDE_RIGHT_STYLE: {
    width: 80,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
  },
  ICON_BUTTON_STYLE: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  TEXT_BUTTON_STYLE: {
    width: 80,
    height: 40,
    paddingRight: 12,
    alignItems: 'flex-end',
    justifyContent: 'center',
  },
  SAFE_AREA_SCREEN_VIEW_STYLE: { flex: 1, backgroundColor: colors.ground },
  CONTAINER_VIEW_STYLE: { flex: 1, backgroundColor: colors.ground },
  WHITE_SCREEN_VIEW_STYLE: { flex: 1, backgroundColor: colors.white },
  /** For rows, forms and sheets: on a tablet a label and what it is about stay near each other. */
  COLUMN_VIEW_STYLE,
  /** What scrolls below a page's title. */
  PAGE_CONTENT_STYLE: {
    ...COLUMN_VIEW_STYLE,
    flexGrow: 1,
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: 24,
    gap: 12,
  },
  /** On the grey ground. */
  CARD_VIEW_STYLE: {
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderRadius: 12,
    backgroundColor: colors.white,
  },
  STATE_SURFACE_VIEW_STYLE: { flex: 1, backgroundColor: '#F3F7FB' },
  /** In the row of a list. */
  SMALL_BUTTON_STYLE: {
    minHeight: 32,
    paddingHorizontal: 14,
    justifyContent: 'center',
    borderRadius: 16,
  },

  PRESSED_FEEDBACK_STYLE: { opacity: 0.92 },
  CARD_SHADOW_STYLE: {
    shadowColor: colors.ink,
    shadowOffset: { width: 0, height: 2 },
    shadowOpacity: 0.08,
    shadowRadius: 6,
    elevation: 2,
  },
  SWITCH_WRAP_STYLE: { transform: [{ scaleX: 1.02 }, { scaleY: 1.02 }] },
  COMMON_SLIDER_TRACK_STYLE: { height: 6, borderRadius: 999, backgroundColor: colors.border },
  COMMON_SLIDER_TRACK_ACTIVE_STYLE: { borderRadius: 999, backgroundColor: '#5a89df' },
  COMMON_SLIDER_THUMB_STYLE: {
    width: 18,
    height: 18,
    borderWidth: 3,
    borderColor: '#5a89df',
    backgroundColor: colors.white,
  },

  SHEET_OVERLAY_STYLE: {
    flex: 1,
    justifyContent: 'flex-end',
    backgroundColor: 'rgba(15, 23, 42, 0.18)',
  },
  SHEET_OVERLAY_BACKGROUND_STYLE: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  SHEET_SAFE_AREA_STYLE: { justifyContent: 'flex-end' },
  SHEET_CONTENT_STYLE: {
    paddingHorizontal: 8,
    paddingTop: 10,
    paddingBottom: 36,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    backgroundColor: colors.white,
  },
  SHEET_HANDLE_STYLE: {
    alignSelf: 'center',
    width: 42,
    height: 5,
    marginBottom: 12,
    borderRadius: 999,
    backgroundColor: '#D1D5DB',
  },
} satisfies Record<string, ViewStyle>;

/**
 * A badge is 16 + 2 * 2 = 20 high at normal letter size, so its radius of 10 rounds the ends
 * fully, and `overflow` clips the ground to that shape. The sheet title spreads the body text
 * first and then adds its own values; in the other order the body text would win wherever both set
 * the same property.
 */
const textTokens = {
  HEADER_TITLE_STYLE: {
    flex: 1,
    fontSize: 17,
    fontWeight: '600',
    color: colors.ink,
    textAlign: 'center',
  },
  HEADER_MENU_TEXT_STYLE: { fontSize: 16, fontWeight: '400', color: colors.ink },
  SECTION_TITLE_TEXT_STYLE: { fontSize: 15, lineHeight: 20, fontWeight: '700', color: colors.ink },
  BODY_PRIMARY_TEXT_STYLE,
  BODY_SECONDARY_TEXT_STYLE: { fontSize: 14, lineHeight: 20, color: colors.grey },
  CAPTION_TEXT_STYLE: { fontSize: 13, lineHeight: 18, color: '#9CA3AF' },
  HELPER_TEXT_STYLE: { fontSize: 12, lineHeight: 18, color: '#9CA3AF' },
  ERROR_TEXT_STYLE: { fontSize: 12, lineHeight: 18, color: '#EF4444' },
  PAGE_STATE_TITLE_TEXT_STYLE: {
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '700',
    color: colors.ink,
    textAlign: 'center',
  },
  PAGE_STATE_DESCRIPTION_TEXT_STYLE: {
    fontSize: 13,
    lineHeight: 20,
    color: colors.grey,
    textAlign: 'center',
  },
  PAGE_RETRY_BUTTON_TEXT_STYLE: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '700',
    color: colors.white,
  },
  /** A word on a ground of its own, beside a name. */
  BADGE_TEXT_STYLE: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    overflow: 'hidden',
    borderRadius: 10,
    fontSize: 12,
    lineHeight: 16,
  },
  SMALL_BUTTON_TEXT_STYLE: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: colors.tint },
  SHEET_TITLE_STYLE: {
    ...BODY_PRIMARY_TEXT_STYLE,
    fontWeight: '600',
    textAlign: 'center',
    marginBottom: 10,
  },
} satisfies Record<string, TextStyle>;

/** Shared colours and styles; a screen's own values are placed after a token and override it. */
export const designTokens = { ...colorTokens, ...viewTokens, ...textTokens };

/** The same tokens with a wider sheet card. Screens take `designTokens`. */
export const cloudDesignTokens: typeof designTokens = {
  ...designTokens,
  SHEET_CONTENT_STYLE: {
    ...designTokens.SHEET_CONTENT_STYLE,
    paddingHorizontal: 16,
    paddingBottom: 24,
  },
};
