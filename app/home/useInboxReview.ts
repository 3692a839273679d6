import { useEffect, useRef, useState } from 'react';
import { useDispatch } from 'react-redux';
import { getTrip } from '../domain/tripQueries';
import {
  approveTrip,
  deleteTripAndSetReviewDone,
  getUnreviewedTrips,
  setReviewDoneForAll,
  undoTimerLapsed,
  undoTripReviews,
} from '../edits/tripReview';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { Icon } from '../images/icons';
import { t } from '../localization/translations';
import { unreviewedCountUpdated } from '../store/controlActions';
import type { Dispatch } from '../store/dispatch';
import { trySync } from '../sync/syncUtils';
import { logApproveAllTripsForReview } from '../telemetry/events';
import { toast } from '../ui/toasts';
import { getTextForUndoToast, type UndoToastKind } from './inboxData';

export const UNDO_MILLIS = 5000;
/** Lets the button show that it works. */
const BEFORE_WRITE = 50;
/** Lets the person see it, too. */
const AFTER_WRITE = 500;

/** Takes trips out of the inbox, and back into it for a few seconds. `topHeight` is that of the headers. */
export function useInboxReview(topHeight: number) {
  const dispatch = useDispatch<Dispatch>();
  const [isReviewingAll, setReviewingAll] = useState(false);
  const toastId = useRef<string>(undefined);
  const timeout = useRef(0);
  const undoneIds = useRef<readonly string[]>([]);
  useEffect(() => () => clearBackgroundTimeout(timeout.current), []);

  const updateUnreviewedTripCount = () => dispatch(unreviewedCountUpdated(getUnreviewedTrips().length));
  const hideToast = () => {
    if (toastId.current) {
      toast.hide(toastId.current);
      toastId.current = undefined;
    }
  };

  const offerUndo = (tripIds: readonly string[], kind: UndoToastKind) => {
    hideToast();
    toastId.current = toast.show(getTextForUndoToast(kind, tripIds.length), {
      type: 'customToast',
      // The next trip's buttons stand where those of this one stood, at the bottom.
      placement: 'top',
      clearance: topHeight,
      duration: UNDO_MILLIS,
      onClose: () => tripIds.forEach(undoTimerLapsed),
      data: {
        icon: kind === 'delete' ? Icon.delete : Icon.check,
        buttonVisible: true,
        buttonText: t('buttons.undo'),
        onButtonPress() {
          undoTripReviews(tripIds);
          undoneIds.current = tripIds;
          updateUnreviewedTripCount();
          hideToast();
        },
      },
    });
  };

  return {
    isReviewingAll,
    updateUnreviewedTripCount,
    /** Whether the trip is among those that the latest undo brought back. */
    wasUndone: (tripId: string) => undoneIds.current.includes(tripId),
    reviewTrip(tripId: string, isDelete: boolean) {
      if (!getTrip(tripId)) {
        return;
      }
      (isDelete ? deleteTripAndSetReviewDone : approveTrip)(tripId);
      updateUnreviewedTripCount();
      offerUndo([tripId], isDelete ? 'delete' : 'all');
    },
    reviewAll(tripIds: readonly string[], onEnd: () => void) {
      setReviewingAll(true);
      timeout.current = setBackgroundTimeout(() => {
        logApproveAllTripsForReview();
        try {
          setReviewDoneForAll(tripIds);
        } catch (error) {
          setReviewingAll(false);
          throw error;
        }
        // Before the toast is gone, too: a page that is closed meanwhile could no longer send so many.
        trySync();
        timeout.current = setBackgroundTimeout(() => {
          setReviewingAll(false);
          updateUnreviewedTripCount();
          offerUndo(tripIds, 'all');
          onEnd();
        }, AFTER_WRITE);
      }, BEFORE_WRITE);
    },
  };
}
