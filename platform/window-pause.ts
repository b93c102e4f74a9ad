import { Platform } from 'react-native';

/**
 * Milliseconds from the end of one modal window to the beginning of the next. An iPhone drops one that
 * is to show while another slides out, without a word.
 */
export const windowPauseMs = (): number => (Platform.OS === 'ios' ? 600 : 0);
