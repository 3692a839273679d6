export interface Motion {
  /** Whether the person wants screens to move as little as possible. */
  isReduced(): boolean;
}
