import type { StyleProp, TextStyle } from 'react-native';

export interface AdaptiveTextConfig {
  numberOfLines?: number;
  ellipsizeMode?: 'head' | 'middle' | 'tail' | 'clip';
  /** The text gets smaller until it fits into its width. */
  allowFontScaleDown?: boolean;
  /** How small it may get, as a part of its font size. */
  minimumFontScale?: number;
  style?: StyleProp<TextStyle>;
}

export interface AdaptiveTextPreset extends AdaptiveTextConfig {
  /** Languages with long words may change it. */
  localeAware: boolean;
}

const label: AdaptiveTextPreset = {
  allowFontScaleDown: false,
  localeAware: true,
  style: { flexShrink: 1 },
};

export const ADAPTIVE_TEXT_PRESETS = {
  headerTitle: label,
  headerSubtitle: label,
  cardTitle: label,
  actionLabel: label,
  badgeLabel: label,
  fieldLabel: label,
  bodyText: { ...label, localeAware: false },
};

export type AdaptiveTextPresetName = keyof typeof ADAPTIVE_TEXT_PRESETS;

const LONG_TEXT_LANGUAGES = ['de', 'ru', 'fr', 'es', 'pt', 'it', 'tr'];

const LOCALE_PATCHES: { [Name in AdaptiveTextPresetName]?: AdaptiveTextConfig } = {
  actionLabel: { minimumFontScale: 0.86 },
  headerTitle: { minimumFontScale: 0.88 },
  badgeLabel: { minimumFontScale: 0.9 },
};

export const normalizeLanguageTag = (tag?: string | null) =>
  (tag ?? '').trim().replace('-', '_').toLowerCase();

export const isLongTextLanguage = (tag?: string | null) =>
  LONG_TEXT_LANGUAGES.includes(normalizeLanguageTag(tag).split('_')[0]!);

/** What a language with long words changes in a preset. */
export const getLocalePresetPatch = (
  tag?: string | null,
  preset?: AdaptiveTextPresetName,
): AdaptiveTextConfig => (preset && isLongTextLanguage(tag) && LOCALE_PATCHES[preset]) || {};

/** The caller's settings come before those of the language, and these before the preset's. */
export const resolveAdaptiveTextConfig = (
  preset: AdaptiveTextConfig | undefined,
  patch: AdaptiveTextConfig,
  own: AdaptiveTextConfig,
): AdaptiveTextConfig => ({
  numberOfLines: own.numberOfLines ?? patch.numberOfLines ?? preset?.numberOfLines,
  ellipsizeMode: own.ellipsizeMode ?? preset?.ellipsizeMode,
  allowFontScaleDown: own.allowFontScaleDown ?? preset?.allowFontScaleDown ?? false,
  minimumFontScale: own.minimumFontScale ?? patch.minimumFontScale ?? preset?.minimumFontScale,
  style: [preset?.style, own.style],
});
