/** What the server wrote into the page that it served. A phone app has none; it brings its own from the build. */
export const getServedSupportEmail = (): string =>
  globalThis.document?.querySelector<HTMLMetaElement>('meta[name="support-email"]')?.content ?? '';
