import type { BackButton } from './backButton.types';
import { links } from './links';
import { defineService } from './service';

/**
 * The browser's back button does what that of an Android phone does. For that the page keeps an entry of its history
 * above the one it was opened with: leaving it is the press, and it comes back at once unless the app is to be left.
 */
export const backButton = defineService<BackButton>(() => {
  let listeners: (() => boolean)[] = [];
  let isListening = false;

  const onPop = () => {
    if (closeDialog() || listeners.toReversed().some((listener) => listener())) {
      history.pushState({}, '');
    } else {
      history.back();
    }
  };

  return {
    addListener(listener) {
      if (!isListening) {
        isListening = true;
        // Takes the link that opened the app out of the address first; the entry below would keep it.
        links();
        history.pushState({}, '');
        window.addEventListener('popstate', onPop);
      }
      listeners.push(listener);
      return () => {
        listeners = listeners.filter((other) => other !== listener);
      };
    },
    exitApp: () => history.back(),
  };
});

/** As on phones, a press closes what lies over the screens first. It is closed by the key that does the same. */
function closeDialog(): boolean {
  const systemDialog = document.querySelector<HTMLDialogElement>('dialog[open]');
  if (systemDialog) {
    systemDialog.close();
    return true;
  }
  const dialog = document.querySelector('[aria-modal="true"]');
  dialog?.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape', bubbles: true }));
  return dialog !== null;
}
