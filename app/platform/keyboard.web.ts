import type { Keyboard, KeyboardEventName } from './keyboard.types';
import { defineService } from './service';

/** Less than this is a bar of the browser that came or went. */
const MIN_KEYBOARD_HEIGHT = 100;

/** A phone's browser tells of its keyboard only by the part of the page that is left to see. */
export const keyboard = defineService<Keyboard>(() => ({
  addListener(name, listener) {
    const viewport = globalThis.visualViewport;
    const told: Partial<Record<KeyboardEventName, boolean>> = { keyboardDidShow: true, keyboardDidHide: false };
    let wasOpen = false;
    const onResize = () => {
      const height = globalThis.innerHeight - (viewport?.height ?? 0) * (viewport?.scale ?? 1);
      const isOpen = height > MIN_KEYBOARD_HEIGHT;
      if (isOpen !== wasOpen) {
        wasOpen = isOpen;
        if (told[name] === isOpen) {
          listener({ height: isOpen ? height : 0, duration: 0 });
        }
      }
    };
    viewport?.addEventListener('resize', onResize);
    return () => viewport?.removeEventListener('resize', onResize);
  },
  addEscapeListener(listener) {
    const onKeyUp = ({ key }: KeyboardEvent) => key === 'Escape' && listener();
    // Modals hear it at the document, and let it go no further.
    window.addEventListener('keyup', onKeyUp);
    return () => window.removeEventListener('keyup', onKeyUp);
  },
  isInUse: () => globalThis.document?.activeElement?.matches('input, textarea') ?? false,
  dismiss: () => (document.activeElement as HTMLElement | null)?.blur(),
}));
