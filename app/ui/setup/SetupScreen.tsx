import type { ReactNode } from 'react';
import { t } from '../../localization/translations';
import { navigateBack } from '../../navigation/navigation';
import { hardwareBackActionTypes } from '../../navigation/routeNames';
import { areTabsOpen } from '../../navigation/tabs';
import { BackButtonContainer } from '../../ui/BackButton';
import { HandleHardwareButton } from '../../ui/HandleHardwareButton';
import { HeaderEmptySpaceView } from '../../ui/Header';
import { LinkButton } from '../../ui/LinkButton';
import { StartupFrame } from './StartupFrame';

interface SetupScreenProps {
  goBack?: () => void;
  onSkipPress?: () => void;
  paddingHorizontal?: number;
  /** Below the content, and in sight however long that is. */
  buttons?: ReactNode;
  /** False for content that scrolls by itself, above buttons of its own. */
  scrollable?: boolean;
  children?: ReactNode;
}

/**
 * The frame of the steps after a sign-up, which also open from the checklist later. Without `goBack` there is no way back on
 * the way into the app, by Android's button neither.
 */
export function SetupScreen({
  goBack,
  onSkipPress,
  paddingHorizontal,
  buttons,
  scrollable,
  children,
}: SetupScreenProps) {
  return (
    <StartupFrame
      paddingHorizontal={paddingHorizontal}
      buttons={buttons}
      scrollable={scrollable}
      left={goBack ? <BackButtonContainer onPress={goBack} /> : <HeaderEmptySpaceView />}
      right={onSkipPress && <LinkButton size="subtitle" text={t('buttons.skip')} onPress={onSkipPress} />}
    >
      <HandleHardwareButton type={hardwareBackActionTypes.HARDWARE_BACK_CALLBACK} callback={goBack ?? returnToApp} />
      {children}
    </StartupFrame>
  );
}

function returnToApp(): void {
  if (areTabsOpen()) {
    navigateBack();
  }
}
