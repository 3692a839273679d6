import type { ReactNode } from 'react';

export interface InertViewProps {
  /** If true, the content can't be clicked or reached with the keyboard. It looks the same. */
  isInert: boolean;
  children: ReactNode;
}
