import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { useAppActive } from './useAppActive';

/**
 * For what nobody tells the screen, such as settings of the phone: looks when the screen is first shown, whenever the
 * person comes back to it from another screen or to the app, and when `reason` changes.
 */
export function useFreshLook(look: () => void, reason?: unknown): void {
  const isFocused = useIsFocused();
  const lookNow = useEffectEvent(look);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the caller names the reason
  useEffect(() => {
    if (isFocused) {
      lookNow();
    }
  }, [isFocused, reason]);
  useAppActive(look);
}
