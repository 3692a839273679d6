import { useNavigation } from '@react-navigation/native';

/**
 * Returns a function to call when slow work ends. If it returns false, the user has moved on, so the screen must not
 * navigate or ask anything.
 */
export function useIsInFront(): () => boolean {
  const navigation = useNavigation();
  return () => navigation.isFocused();
}
