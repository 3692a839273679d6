import type { ComponentProps } from 'react';
import { BackButtonContainer } from '../../ui/BackButton';
import { StartupFrame } from './StartupFrame';

interface StartupScreenProps extends Pick<ComponentProps<typeof StartupFrame>, 'isAboveKeyboard' | 'children'> {
  goBack?: () => void;
}

/** The frame of the steps of a sign-in or sign-up. */
export const StartupScreen = ({ goBack, ...others }: StartupScreenProps) => (
  <StartupFrame {...others} left={goBack && <BackButtonContainer onPress={goBack} />} />
);
