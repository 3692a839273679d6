// Tests run some of the phone without a page.

export const isPageHidden = (): boolean => globalThis.document?.visibilityState === 'hidden';

export function onPageVisibility(listener: () => void): void {
  globalThis.document?.addEventListener('visibilitychange', listener);
}

/** The app looks at its state when it leaves and when it comes back. */
export const tellVisibility = () => void globalThis.document?.dispatchEvent(new Event('visibilitychange'));
