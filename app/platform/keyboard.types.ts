/** The first two come only on iOS. */
export type KeyboardEventName = 'keyboardWillShow' | 'keyboardWillHide' | 'keyboardDidShow' | 'keyboardDidHide';

export interface Keyboard {
  /** Height in points, duration of the movement in milliseconds. Gives the function that stops it. */
  addListener(name: KeyboardEventName, listener: (event: { height: number; duration: number }) => void): () => void;
  /** Hears the Escape key of a browser, unless a modal is open, which takes it. Gives the function that stops it. */
  addEscapeListener(listener: () => void): () => void;
  /** Whether a text is being entered. */
  isInUse(): boolean;
  dismiss(): void;
}
