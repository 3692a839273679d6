// Tests run some of the phone without a page.

export const isPageHidden = (): boolean => globalThis.document?.visibilityState === 'hidden';

export function onPageVisibility(listener: () => void): void {
  globalThis.document?.addEventListener('visibilitychange', listener);
}
