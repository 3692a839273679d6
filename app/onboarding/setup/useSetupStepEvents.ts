import { useRef } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { supportsBackNavigation } from '../../controlFlow/flows';
import { now } from '../../foundation/clock';
import { controlFlowEvent } from '../../store/controlActions';
import type { ControlFlowAction, ControlFlowEvent } from '../../store/controlFlowNames';
import type { Dispatch } from '../../store/dispatch';
import type { StoreState } from '../../store/rootReducer';
import { useIsInFront } from '../../ui/useIsInFront';
import type { SetupStepProps } from './setupStepContext';

/** The next step takes a moment to come. */
const LEAVING_MILLIS = 1500;

/** Whatever comes after the person has left, be it a second press or a late answer, would leave out the next step. */
export function useLeaveOnce(): (leave: () => void) => void {
  const isInFront = useIsInFront();
  const latestLeaveAt = useRef(0);
  return (leave) => {
    const time = now().getTime();
    if (isInFront() && time - latestLeaveAt.current > LEAVING_MILLIS) {
      latestLeaveAt.current = time;
      leave();
    }
  };
}

/** How a step of the sign-up tells the control flow, which alone chooses the next one. */
export function useSetupStepEvents(action: ControlFlowAction): Omit<SetupStepProps, 'context'> {
  const dispatch = useDispatch<Dispatch>();
  const hasWayBack = useSelector(({ auth, signup }: StoreState) =>
    supportsBackNavigation(action, auth.userJustSignedUp, signup.federationTypeInProgress),
  );
  const leave = useLeaveOnce();
  const tell = (event: ControlFlowEvent) => () => leave(() => dispatch(controlFlowEvent(event)));
  return {
    onDone: tell('SETUP_STEP_DONE'),
    onSkip: tell('SETUP_STEP_SKIPPED'),
    onBack: hasWayBack ? tell('SETUP_STEP_BACK') : undefined,
  };
}
