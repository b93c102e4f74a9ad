import { useWindowDimensions } from 'react-native';
import { LARGEST_FRAMED_TEXT, LARGEST_TEXT } from '@/lib/letters';

export { LARGEST_FRAMED_TEXT, LARGEST_TEXT };

/** How many times its normal size a text has now. */
export const useTextScale = () => Math.min(useWindowDimensions().fontScale, LARGEST_TEXT);

/** The same for one whose frame can't grow. */
export const useFramedScale = () => Math.min(useWindowDimensions().fontScale, LARGEST_FRAMED_TEXT);

/** Whether letters are so large for the window that two texts have no room beside each other. */
export const useLargeLetters = () => useWindowDimensions().width < 260 * useTextScale();

/** About as wide is a letter in a long word, as a part of its size. */
export const LETTER_WIDTH = 0.6;

/**
 * How many letters the longest word of a text has, also where a server has sent a number as a name. Chinese and
 * Japanese ones can stand on two lines.
 */
export const longestWord = (text: string) =>
  Math.max(
    ...String(text)
      .split(/[\s\-\u3000-\u9fff\uff00-\uffef]/)
      .map((word) => word.length),
  );

/**
 * For a text beside something that can go below it: how many times it may grow at most, and its least width then,
 * so that its words stay whole. It can be as wide as `beside`, or without the other one as `alone`.
 */
export function useWholeWords(text: string, fontSize: number, beside: number, alone = beside) {
  const textScale = useTextScale();
  const width = LETTER_WIDTH * fontSize * longestWord(text);
  // Longer ones are names, which may break.
  const room = [beside, alone].find((each) => each >= 1.25 * width);
  const scale = Math.min(textScale, (room ?? Infinity) / width);
  return { maxFontSizeMultiplier: scale, minWidth: Math.min(scale * width, room ?? beside) };
}
