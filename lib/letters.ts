/** How many times its size a text becomes where a phone's letters are set larger, at most. */
export const LARGEST_TEXT = 2;
/** The same for one whose frame can't grow with it. */
export const LARGEST_FRAMED_TEXT = 1.3;
