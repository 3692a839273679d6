/** Or any other browser on an iPhone: all of them are Safari within. */
export const isSafari = (): boolean => /^Apple/.test(globalThis.navigator?.vendor ?? '');

/** The app was opened from an iPhone's home screen: its window has no address, and no buttons of a browser. */
export const isHomeScreenWindow = (): boolean =>
  (globalThis.navigator as { standalone?: boolean } | undefined)?.standalone === true;
