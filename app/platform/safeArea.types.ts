/** Room at the window's edges that notches, bars and round corners take, in points. */
export interface Insets {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

export interface SafeArea {
  /** As measured when the app started; nothing where nothing was measured. */
  getInitialInsets(): Insets | undefined;
  measure(): Promise<Insets | undefined>;
  /** Height of the status bar on Android. */
  getStatusBarHeight(): number | undefined;
}
