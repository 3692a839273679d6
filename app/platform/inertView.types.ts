import type { ReactNode } from 'react';

export interface InertViewProps {
  /** Its content can be neither pressed nor reached by keys. It looks as before. */
  isInert: boolean;
  children: ReactNode;
}
