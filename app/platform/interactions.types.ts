export interface Interactions {
  /** Runs `task` when touches and animations have come to rest. Gives the function that cancels it. */
  runAfter(task: () => void): () => void;
}
