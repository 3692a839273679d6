import { useRef, useState } from 'react';
import { useDispatch } from 'react-redux';
import { toggleAutoTrackingMethod } from '../../autotracking/autoTrackingToggle';
import { saveTrackingSettings } from '../../autotracking/saveTrackingSettings';
import { doesTrackingHealthProplemExist } from '../../autotracking/trackingHealth';
import type { AutoTrackingMethod } from '../../database/autoTrackingSettings';
import type { CategorisationStrategy } from '../../domain/autoTracking/trackingSettings';
import {
  autoTrackingMethodActivated,
  shouldShowCategorisationControls,
} from '../../domain/autoTracking/trackingSettingsTripData';
import { hasDeviceForMonitoring } from '../../domain/beaconDevices';
import { keyValueStorage } from '../../foundation/keyValueStorage';
import { logError } from '../../foundation/log';
import { notify } from '../../foundation/logUtil';
import { findsBeacons } from '../../foundation/platformFacts';
import { openReadMoreAboutiBeaconLink } from '../../navigation/externalLinks';
import { controlFlowEvent, setWorkHoursModalVisible } from '../../store/controlActions';
import type { Dispatch } from '../../store/dispatch';
import {
  logCategorisationModeChange,
  logTrackingOutsideWorkHoursChange,
  logWorkHoursOpened,
  type Tooltip,
} from '../../telemetry/events';
import type { SheetHandle } from '../../ui/BottomSheet';
import { useBackPress } from '../../ui/useBackPress';
import { useRunOnce } from '../../ui/useRunOnce';
import { useWorkHourConfig } from '../workHours/useWorkHourConfig';
import { AutoTracking } from './AutoTracking';
import { BackgroundLocationIndicatorSheet } from './BackgroundLocationIndicatorSheet';
import { BeaconIntroductionScreenAutoTracking } from './BeaconIntroductionScreenAutoTracking';
import {
  dismissBackgroundLocationIndicator,
  shouldDisplayBackgroundLocationIndicatorActionSheet,
} from './backgroundLocationIndicator';
import { trackOnlyInsideWorkHours } from './trackingTimes';
import { useAutoTrackingChoices } from './useAutoTrackingChoices';

interface AutoTrackingContainerProps {
  navigation: { goBack(): void };
  route: { params?: { shouldOpenWorkHours?: boolean; tooltip?: Tooltip } };
}

/** Applies to all users of this phone. The misspelling has to stay, because phones have stored it. */
const DETAILS_HIDDEN_KEY = 'DETAILS_HAVE_BEEN_HIDDDEN_KEY';

export function AutoTrackingContainer({ navigation, route }: AutoTrackingContainerProps) {
  const dispatch = useDispatch<Dispatch>();
  const choices = useAutoTrackingChoices();
  const workHours = useWorkHourConfig();
  const [areDetailsShown, setDetailsShown] = useState(() => !shouldShowCategorisationControls(choices.method));
  const [isIntroductionShown, setIntroductionShown] = useState(false);
  /** The notice about tracking health moves the rows when it appears, so the tooltip waits until this is known. */
  const [isHealthKnown, setHealthKnown] = useState(false);
  const indicatorSheet = useRef<Pick<SheetHandle, 'show'>>(null);
  const { tooltip, shouldOpenWorkHours } = route.params ?? {};
  const getTooltip = (kind: string) => (tooltip?.mode?.startsWith(kind) ? tooltip : undefined);

  const showWorkHours = () => {
    logWorkHoursOpened('auto_tracking_config');
    dispatch(setWorkHoursModalVisible(true));
  };
  useBackPress(() => navigation.goBack());
  useRunOnce(() => {
    if (choices.method !== 'none') {
      autoTrackingMethodActivated();
    }
    if (shouldOpenWorkHours) {
      showWorkHours();
    }
    if (tooltip) {
      doesTrackingHealthProplemExist()
        .catch((error) => logError(error, 'autoTracking # tooltip'))
        .finally(() => setHealthKnown(true));
    }
  });

  const changeMethod = async (method: AutoTrackingMethod) => {
    if (method === 'beacon' && !(findsBeacons() && hasDeviceForMonitoring())) {
      setIntroductionShown(true);
      return;
    }
    if (method !== 'none') {
      autoTrackingMethodActivated();
      // A user who has chosen a method no longer needs the explanation of the methods.
      if (!keyValueStorage.get(DETAILS_HIDDEN_KEY)) {
        keyValueStorage.set(DETAILS_HIDDEN_KEY, '1');
        setDetailsShown(false);
      }
    }
    toggleAutoTrackingMethod(method).catch(notify);
    if (await shouldDisplayBackgroundLocationIndicatorActionSheet(method)) {
      indicatorSheet.current?.show();
    }
  };
  return (
    <>
      <AutoTracking
        choices={choices}
        workHours={workHours}
        tooltip={isHealthKnown ? tooltip : undefined}
        areDetailsShown={areDetailsShown}
        onDetailsShownChange={setDetailsShown}
        onMethodChanged={(method) => {
          changeMethod(method).catch(notify);
        }}
        onOnlyInsideWorkHoursChange={(isOnlyInside) => {
          trackOnlyInsideWorkHours(isOnlyInside, () =>
            logTrackingOutsideWorkHoursChange(!isOnlyInside, getTooltip('tracking_')),
          );
        }}
        onCategorisationChange={(strategy: CategorisationStrategy) => {
          saveTrackingSettings(strategy);
          logCategorisationModeChange(strategy, getTooltip('categorisation_'));
        }}
        onVehicleChange={(strategy, id) => saveTrackingSettings(undefined, strategy, id)}
        onWorkplaceChange={(strategy, id) => saveTrackingSettings(undefined, undefined, undefined, strategy, id)}
        showWorkHours={showWorkHours}
      />
      <BeaconIntroductionScreenAutoTracking
        visible={isIntroductionShown}
        closePress={() => setIntroductionShown(false)}
        readMorePress={() => {
          setIntroductionShown(false);
          openReadMoreAboutiBeaconLink('ibeacon_popup');
        }}
        addBeaconPress={() => {
          setIntroductionShown(false);
          dispatch(controlFlowEvent('INITIATE_ADD_BEACON'));
        }}
      />
      <BackgroundLocationIndicatorSheet ref={indicatorSheet} onClose={dismissBackgroundLocationIndicator} />
    </>
  );
}
