import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { t } from '../../localization/translations';
import { hardwareBackActionTypes } from '../../shell/routeNames';
import { BackButtonContainer } from '../../ui/BackButton';
import { HandleHardwareButton } from '../../ui/HandleHardwareButton';
import { HeaderEmptySpaceView } from '../../ui/Header';
import { LinkButton } from '../../ui/LinkButton';
import { StartupFrame } from './StartupFrame';

interface SetupScreenProps {
  goBack?: () => void;
  onSkipPress?: () => void;
  paddingHorizontal?: number;
  children?: ReactNode;
}

const DOUBLE_PRESS_MILLIS = 300;

/**
 * The buttons of all steps stand in the same places. The second half of a double press must not answer a question that
 * has only just come.
 */
function useHasSettled(): boolean {
  const isFocused = useIsFocused();
  const [hasSettled, setSettled] = useState(false);
  useEffect(() => {
    if (isFocused) {
      const timeout = setTimeout(() => setSettled(true), DOUBLE_PRESS_MILLIS);
      return () => clearTimeout(timeout);
    }
    setSettled(false);
  }, [isFocused]);
  return hasSettled;
}

/** The frame of the steps after a sign-up. Without `goBack` there is no way back, by Android's button neither. */
export function SetupScreen({ goBack, onSkipPress, paddingHorizontal, children }: SetupScreenProps) {
  return (
    <StartupFrame
      isUntouchable={!useHasSettled()}
      paddingHorizontal={paddingHorizontal}
      left={goBack ? <BackButtonContainer onPress={goBack} /> : <HeaderEmptySpaceView />}
      right={onSkipPress && <LinkButton size="subtitle" text={t('buttons.skip')} onPress={onSkipPress} />}
    >
      <HandleHardwareButton type={hardwareBackActionTypes.HARDWARE_BACK_CALLBACK} callback={goBack} />
      {children}
    </StartupFrame>
  );
}
