export interface Interactions {
  /** Runs `task` after touches and animations have finished. Returns a function that cancels it. */
  runAfter(task: () => void): () => void;
}
