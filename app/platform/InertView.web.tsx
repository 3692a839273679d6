import type { CSSProperties } from 'react';
import type { InertViewProps } from './inertView.types';

export const InertView = ({ isInert, children }: InertViewProps) => (
  <div inert={isInert} style={FILLING}>
    {children}
  </div>
);

const FILLING: CSSProperties = {
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
};
