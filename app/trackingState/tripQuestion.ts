import { processState } from '../platform/processState';
import { setSheet } from '../store/controlActions';
import { StoreEvents } from '../store/storeEvents';
import { isNoForm, openWhenFree } from '../ui/openWhenFree';
import { TrackingFlow } from './trackingFlow';

/** Whether to record a drive, noticed by its motion or by a beacon, and whether one that is recorded has arrived. */
export type TripQuestion = 'motion' | 'devices' | 'arrival';

interface Asked {
  question: TripQuestion;
  /** Without an answer when a trip began or ended meanwhile, so that there is nothing left to ask. */
  onAnswer: (isYes?: boolean) => void;
}

const memory = processState(() => ({ asked: undefined as Asked | undefined }));

/**
 * In a sheet, as the app can't close an alert of the system: that would ask about a drive hours after it. Gives the
 * function that closes it.
 */
export function askAboutTrip(question: TripQuestion, onAnswer: Asked['onAnswer']): () => void {
  const asked = { question, onAnswer };
  memory.asked = asked;
  TrackingFlow.addListener('stateTransition', closeIfOver);
  openWhenFree(
    'tripQuestion',
    () => memory.asked === asked && StoreEvents.onDispatchAction(setSheet('tripQuestion', true, question)),
    isNoForm,
  );
  return () => {
    if (memory.asked === asked) {
      close();
    }
  };
}

/** Whatever is pressed while the sheet slides away answers nothing. */
export function answerTripQuestion(isYes?: boolean): void {
  const { asked } = memory;
  close();
  asked?.onAnswer(isYes);
}

/** When the car drives on, or its person has answered the notification. */
export function closeArrivalQuestion(): void {
  if (memory.asked?.question === 'arrival') {
    answerTripQuestion();
  }
}

function close(): void {
  memory.asked = undefined;
  StoreEvents.onDispatchAction(setSheet('tripQuestion', false));
}

function closeIfOver(): void {
  if (memory.asked && (memory.asked.question === 'arrival') !== TrackingFlow.isInitiatingOrTracking()) {
    answerTripQuestion();
  }
}
