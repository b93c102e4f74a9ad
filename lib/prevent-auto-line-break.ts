import { wordsOf } from './values';

const WORD_JOINER = '\u2060';

/** Keeps a label in one piece where lines would break between its characters. */
export const preventAutoLineBreak = (text: string) => [...wordsOf(text)].join(WORD_JOINER);
