/** The back button of Android phones; other phones never call. */
export interface BackButton {
  /** The latest listener is asked first; true ends the matter. Gives the function that stops it. */
  addListener(listener: () => boolean): () => void;
  exitApp(): void;
}
