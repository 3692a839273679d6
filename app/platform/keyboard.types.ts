/** The first two come only on iOS. */
export type KeyboardEventName = 'keyboardWillShow' | 'keyboardWillHide' | 'keyboardDidShow' | 'keyboardDidHide';

export interface Keyboard {
  /** Height in points, duration of the movement in milliseconds. Gives the function that stops it. */
  addListener(name: KeyboardEventName, listener: (event: { height: number; duration: number }) => void): () => void;
  /** Hears the Escape key of a browser, unless a modal is open, which takes it. Gives the function that stops it. */
  addEscapeListener(listener: () => void): () => void;
  /** Of what it covers now: whoever begins to listen is not told of a keyboard that is open already. */
  getHeight(): number;
  /** Whether a text is being entered. */
  isInUse(): boolean;
  dismiss(): void;
}
