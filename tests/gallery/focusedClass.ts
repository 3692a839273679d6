/** Stands for the browser's own focus, of which there is only one. */
export const FOCUSED_CLASS = 'focused';
