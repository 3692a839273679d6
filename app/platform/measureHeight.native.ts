/** Phones only report heights through `onLayout`. */
export const measureHeight = (_view: unknown): number | undefined => undefined;
