import type { BackButton } from './backButton.types';
import { links } from './links';
import { defineService } from './service';

/** So many entries browsers keep of a tab; then their number says nothing any more. */
const LONGEST_HISTORY = 50;

/**
 * The browser's back button does what that of an Android phone does. For that the page keeps an entry of its history
 * above the one it was opened with: leaving it is the press, and it comes back at once unless the app is to be left.
 * Links and forms within a frame add entries too, above which it has to move: else a press would only turn the frame's
 * pages, unseen if another screen lies over them.
 */
export const backButton = defineService<BackButton>(() => {
  let listeners: (() => boolean)[] = [];
  let isListening = false;
  let length = 0;
  /** Entries between the first one and that of the app. */
  let entriesBelow = 0;

  const stayAbove = () => {
    history.pushState({}, '');
    length = history.length;
  };
  const followFrames = ({ target }: Event) => {
    if (target instanceof HTMLIFrameElement && (history.length > length || length >= LONGEST_HISTORY)) {
      entriesBelow += history.length - length + 1;
      stayAbove();
    }
  };
  const leave = () => history.go(-Math.min(entriesBelow + 1, history.length - 1));

  const onPop = () => {
    if (closeDialog() || listeners.toReversed().some((listener) => listener())) {
      stayAbove();
    } else {
      leave();
    }
  };

  return {
    addListener(listener) {
      if (!isListening) {
        isListening = true;
        // Takes the link that opened the app out of the address first; the entry below would keep it.
        links();
        stayAbove();
        // Frames tell of it only on the way down.
        document.addEventListener('load', followFrames, true);
        window.addEventListener('popstate', onPop);
      }
      listeners.push(listener);
      return () => {
        listeners = listeners.filter((other) => other !== listener);
      };
    },
    exitApp: leave,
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
