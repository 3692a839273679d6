export interface TextScale {
  /**
   * By how much the app has to enlarge its texts to follow the person's text size. Phones enlarge them on their own, so
   * there it is 1.
   */
  get(): number;
}
