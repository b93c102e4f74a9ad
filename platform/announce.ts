import { AccessibilityInfo, Platform } from 'react-native';

/** What has just come up, for VoiceOver: live regions, which tell the others, are unknown to iPhones. */
export function announce(text: string) {
  if (Platform.OS !== 'ios') return;
  AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
}
