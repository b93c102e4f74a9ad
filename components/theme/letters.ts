import { useWindowDimensions } from 'react-native';

/** How many times its size a text becomes where a phone's letters are set larger, at most. */
export const LARGEST_TEXT = 2;
/** The same for one whose frame can't grow with it. */
export const LARGEST_FRAMED_TEXT = 1.3;

/** How many times its normal size such a text has now. */
export const useFramedScale = () => Math.min(useWindowDimensions().fontScale, LARGEST_FRAMED_TEXT);

/** Whether letters are so large for the window that two texts have no room beside each other. */
export function useLargeLetters() {
  const { width, fontScale } = useWindowDimensions();
  return width < 260 * fontScale;
}
