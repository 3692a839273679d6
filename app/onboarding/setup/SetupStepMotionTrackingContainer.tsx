import { useDispatch } from 'react-redux';
import { toggleAutoTrackingMethod } from '../../autotracking/autoTrackingToggle';
import { saveAutoTrackingState } from '../../autotracking/saveAutoTrackingState';
import { LocalEventUtil } from '../../database/localEventUtil';
import { AutoTrackingState } from '../../database/schemas/appInstallation';
import { RouteNames } from '../../navigation/routeNames';
import { isMotionTrackingSetup2025Q2Enabled } from '../../rollout/experiments';
import { controlFlowEvent } from '../../store/controlActions';
import type { Dispatch } from '../../store/dispatch';
import { logAutoTrackingSetupOutcomeEvent, rememberWarnings } from './motionTrackingOutcome';
import { SetupStepMotionTracking } from './SetupStepMotionTracking';
import { useLeaveOnce } from './useSetupStepEvents';

interface SetupStepMotionTrackingContainerProps {
  route: { params?: { didEnableMotionTracking?: boolean } };
}

export function SetupStepMotionTrackingContainer({ route }: SetupStepMotionTrackingContainerProps) {
  const dispatch = useDispatch<Dispatch>();
  const leave = useLeaveOnce();
  return (
    <SetupStepMotionTracking
      didEnableMotionTracking={route.params?.didEnableMotionTracking}
      isMotionTrackingSetup2025Q2Enabled={isMotionTrackingSetup2025Q2Enabled()}
      onContinue={() => toggleAutoTrackingMethod('motion')}
      onDone={(settings) =>
        leave(() => {
          saveAutoTrackingState({ state: AutoTrackingState.ON });
          LocalEventUtil.createInitialFlowStepAcceptEvent(RouteNames.UserSetUpMotionTracking);
          dispatch(controlFlowEvent('SETUP_STEP_MOTION_TRACKING_DONE'));
          logAutoTrackingSetupOutcomeEvent(settings);
        })
      }
      onSkip={(settings) =>
        leave(() => {
          LocalEventUtil.createInitialFlowStepSkippedEvent(RouteNames.UserSetUpMotionTracking);
          dispatch(controlFlowEvent('SETUP_STEP_MOTION_TRACKING_SKIPPED'));
          logAutoTrackingSetupOutcomeEvent(settings);
        })
      }
      onInitialTrackingSettingsReceived={rememberWarnings}
    />
  );
}
