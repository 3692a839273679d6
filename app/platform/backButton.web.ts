import type { BackButton } from './backButton.types';
import { links } from './links';
import { defineService } from './service';

/** So many entries browsers keep of a tab; then their number says nothing any more. */
const LONGEST_HISTORY = 50;
/** A busy page may hear of some presses at once: so many lie between it and the page before the app. */
const SPARE_STEPS = 3;

/** How far above the entry that the page was opened with. Kept by the browser, also when the page is loaded again. */
const getHeight = (): number => history.state?.height ?? 0;

/**
 * The browser's back button does what that of an Android phone does. For that the page keeps entries of its history
 * above the one it was opened with: a step down is the press, and it goes up again at once unless the app is to be left.
 * Browsers pass over entries that came without a press, or that saw none: so each comes with one, and is used again.
 * Links and forms within a frame add entries too, above which it has to move: else a press would only turn the frame's
 * pages, unseen if another screen lies over them.
 */
export const backButton = defineService<BackButton>(() => {
  let listeners: (() => boolean)[] = [];
  let isListening = false;
  /** Of the history, as the app knows it. */
  let { length } = history;
  let height = getHeight();
  let top = height;
  /** A frame has put another page in the place of its last one, which the entry below would bring back. */
  let hasOtherPage = false;

  const stepUp = () => {
    height = getHeight() + 1;
    top = height;
    history.pushState({ height }, '');
    length = history.length;
    hasOtherPage = false;
  };
  const onPress = () => (hasOtherPage || getHeight() < SPARE_STEPS) && stepUp();
  const followFrames = ({ target }: Event) => {
    if (!(target instanceof HTMLIFrameElement)) {
      return;
    }
    if (history.length > length || length >= LONGEST_HISTORY) {
      history.replaceState({ height: getHeight() + history.length - length }, '');
      stepUp();
    } else {
      hasOtherPage = true;
    }
  };
  const leave = () => {
    const below = history.length - 1 - (top - height);
    // In a tab of its own the app is the first page, and the next press closes that. No step at all would be a reload.
    history.go(-Math.max(1, Math.min(height + 1, below)));
    height = 0;
  };

  const onPop = () => {
    const former = height;
    height = getHeight();
    if (height >= former) {
      return;
    }
    if (closeDialog() || [...listeners].reverse().some((listener) => listener())) {
      history.go(top - height);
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
        window.addEventListener('click', onPress, true);
        window.addEventListener('keydown', onPress, true);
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
