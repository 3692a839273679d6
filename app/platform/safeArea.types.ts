/** Room at the window's edges that notches, bars and round corners take, in points. */
export interface Insets {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

export interface SafeArea {
  /** Of the window as far as it is known. A process that a drive started has none yet. */
  getInsets(): Insets | undefined;
  /** The system tells them to the screens alone. */
  keepInsets(insets: Insets): void;
  /** Height of the status bar on Android. */
  getStatusBarHeight(): number | undefined;
}
