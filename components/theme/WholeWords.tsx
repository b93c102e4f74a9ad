import { StyleSheet, useWindowDimensions } from 'react-native';
import { useWholeWords } from './letters';
import { ThemedText, type ThemedTextProps } from './ThemedText';

interface WholeWordsProps extends ThemedTextProps {
  children: string;
  /** How much of the window's width others take, in points. */
  beside: number;
}

/** A text whose letters grow only as far as its longest word stays whole. */
export function WholeWords({ beside, ...text }: WholeWordsProps) {
  const { fontSize = 16 } = StyleSheet.flatten(text.style) ?? {};
  const room = useWindowDimensions().width - beside;
  const { maxFontSizeMultiplier } = useWholeWords(text.children, fontSize, room);
  return <ThemedText {...text} maxFontSizeMultiplier={maxFontSizeMultiplier} />;
}
