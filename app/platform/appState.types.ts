export type AppStateText = 'active' | 'background' | 'inactive' | 'unknown';

export interface AppState {
  getState(): AppStateText;
  /** Gives the function that stops it. */
  addListener(listener: (state: AppStateText) => void): () => void;
}
