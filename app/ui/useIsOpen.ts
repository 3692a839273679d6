import { useEffect, useRef } from 'react';

/** Asked when slow work has ended: whether its screen is still there, be it below another one. */
export function useIsOpen(): () => boolean {
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  return () => isOpen.current;
}
