import { useNavigation } from '@react-navigation/native';

/** Asked when slow work has ended: its screen leads nowhere, and asks nothing, once the person has gone on. */
export function useIsInFront(): () => boolean {
  const navigation = useNavigation();
  return () => navigation.isFocused();
}
