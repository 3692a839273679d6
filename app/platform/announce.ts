import { AccessibilityInfo, Platform } from 'react-native';

/** Has VoiceOver say a text that appears. Android and browsers read live regions by themselves. */
export function announce(text: string): void {
  if (Platform.OS === 'ios') {
    AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  }
}
