import { defineService } from './service';
import type { TextScale } from './textScale.types';

const USUAL_TEXT_SIZE = 16;

/** The text size of the browser's settings is that of the page, as long as no style sets it. */
export const textScale = defineService<TextScale>(() => {
  let scale: number | undefined;
  return {
    get() {
      scale ??= globalThis.document
        ? Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / USUAL_TEXT_SIZE || 1
        : 1;
      return scale;
    },
  };
});
