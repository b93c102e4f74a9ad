/*
 * Draws a ThemedText whose line and scaling settings are resolved from three sources: a named
 * preset, a patch for the current language and the component's own props. The language has a say
 * only if localeAware, or else the preset, asks for it.
 */
import { memo, type ReactNode } from 'react';
import { ThemedText, type ThemedTextProps } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';
import {
  ADAPTIVE_TEXT_PRESETS,
  type AdaptiveTextConfig,
  type AdaptiveTextPreset,
  type AdaptiveTextPresetName,
  getLocalePresetPatch,
  resolveAdaptiveTextConfig,
} from './adaptive-text-rules';

interface AdaptiveTextProps
  extends AdaptiveTextConfig,
    Omit<ThemedTextProps, keyof AdaptiveTextConfig | 'adjustsFontSizeToFit'> {
  /** Stands before `children`. */
  text?: ReactNode;
  preset?: AdaptiveTextPresetName;
  localeAware?: boolean;
}

/** A short text that copes with languages whose words are long. */
export const AdaptiveText = memo(function AdaptiveText({
  text,
  children,
  preset,
  numberOfLines,
  ellipsizeMode,
  allowFontScaleDown,
  minimumFontScale,
  localeAware,
  style,
  ...rest
}: AdaptiveTextProps) {
  const { currentLanguage } = useAppTranslation();
  // Only null or undefined lets the children step in. A false text is kept, and then draws nothing
  // on the next line.
  const content = text ?? children;
  if (content === undefined || content === null || content === false) return null;

  const base: AdaptiveTextPreset | undefined = preset && ADAPTIVE_TEXT_PRESETS[preset];
  // An explicit false wins over the preset, since ?? passes on just null and undefined.
  const followsLanguage = localeAware ?? base?.localeAware ?? false;
  const { allowFontScaleDown: scalesDown, ...config } = resolveAdaptiveTextConfig(
    base,
    followsLanguage ? getLocalePresetPatch(currentLanguage, preset) : {},
    { numberOfLines, ellipsizeMode, allowFontScaleDown, minimumFontScale, style },
  );
  // The resolved settings come after the remaining props, so they win where both name one.
  return (
    <ThemedText {...rest} {...config} adjustsFontSizeToFit={scalesDown}>
      {content}
    </ThemedText>
  );
});
