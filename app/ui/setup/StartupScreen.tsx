import type { ReactNode } from 'react';
import { BackButtonContainer } from '../../ui/BackButton';
import { StartupFrame } from './StartupFrame';

/** The frame of the steps of a sign-in or sign-up. */
export function StartupScreen({ goBack, children }: { goBack?: () => void; children?: ReactNode }) {
  return <StartupFrame left={goBack && <BackButtonContainer onPress={goBack} />}>{children}</StartupFrame>;
}
