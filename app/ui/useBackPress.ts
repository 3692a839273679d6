import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { useSelector } from 'react-redux';
import type { StoreState } from '../store/rootReducer';

/** For a screen that decides itself how it is left. It hears only presses that were made while it was in front. */
export function useBackPress(onBackPress: () => void): void {
  const isPressed = useSelector(({ control }: StoreState) => control.navigateBackPress);
  const isFocused = useIsFocused();
  const press = useEffectEvent(() => isFocused && onBackPress());
  useEffect(() => {
    if (isPressed) {
      press();
    }
  }, [isPressed]);
}
