import { AccessibilityInfo, Platform } from 'react-native';
import { wordsOf } from '@/lib/values';

const told = new WeakSet<object>();

/**
 * What has just come up, for VoiceOver: live regions, which tell the others, are unknown to iPhones. It
 * is told once, though it is drawn anew where a window opens or closes above it.
 */
export function announce(shown: object, ...texts: unknown[]) {
  const words = texts.map(wordsOf).filter(Boolean).join('\n');
  if (Platform.OS !== 'ios' || !words || told.has(shown)) return;
  told.add(shown);
  AccessibilityInfo.announceForAccessibilityWithOptions(words, { queue: true });
}
