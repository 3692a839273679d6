import type { ReactNode, Ref } from 'react';

export interface EdgeScrollHandle {
  scrollTo(distance: number, isAnimated: boolean): void;
}

export interface EdgeScrollViewProps {
  ref?: Ref<EdgeScrollHandle>;
  /**
   * Where the content begins. From the bottom, the view first shows the content's end, and stays where it is when content
   * is added above. All distances count from this edge.
   */
  edge: 'top' | 'bottom';
  /** Called in each frame of a scroll, and at its end. */
  onScroll: (distance: number) => void;
  onHeightChange: (height: number) => void;
  children: ReactNode;
}
