/** Or any other browser on an iPhone: all of them are Safari within. */
export const isSafari = (): boolean => /^Apple/.test(globalThis.navigator?.vendor ?? '');
