import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { getChangeCount } from '../database/changeLog';
import { TripDAO } from '../database/userDatabase';
import { getMostRecentTripTagEdit } from '../domain/tagQueries';
import { getTrip } from '../domain/tripQueries';
import { delay } from '../foundation/asyncHelpers';
import { now } from '../foundation/clock';
import { navigateToTripDetail } from '../navigation/tripNavigation';
import { trySyncWhenIdle } from '../sync/syncUtils';
import { logOpenTripEditFromReport } from '../telemetry/events';
import type { ServerPageHandle } from '../webPages/ServerPage';
import { WebViewMessageType } from '../webPages/webViewMessages';

interface TripEdit {
  tripId: string;
  openedAt: Date;
}

/** Longer than that, a slow server keeps nobody from their reports. */
const LONGEST_WAIT_MILLIS = 3000;

/**
 * Gives the way to correct a trip that a report page names, and tells the page what has become of it. The page hears as
 * well of what was corrected elsewhere, once the server knows: nobody reports what has just been put right.
 * `isSending` until then.
 */
export function useTripEdits(view: { current: ServerPageHandle | null }) {
  const [isSending, setSending] = useState(false);
  const edit = useRef<TripEdit>(undefined);
  const leftAt = useRef<Date>(undefined);
  const isFocused = useIsFocused();

  useEffect(() => {
    if (!isFocused) {
      leftAt.current = now();
      return;
    }
    const opened = edit.current;
    edit.current = undefined;
    const hasUnsentChanges = getChangeCount() > 0;
    const actions = opened
      ? getActions(opened)
      : hasUnsentChanges || wasEditedSince(leftAt.current)
        ? ['edit']
        : undefined;
    if (!actions) {
      return;
    }
    const tell = () =>
      view.current?.sendMessageToWebView(WebViewMessageType.TRIP_EDIT_FINISHED, { tripId: opened?.tripId, actions });
    if (hasUnsentChanges) {
      setSending(true);
      const sync = trySyncWhenIdle();
      sync.then(tell);
      Promise.race([sync, delay(LONGEST_WAIT_MILLIS)]).then(() => setSending(false));
    } else {
      tell();
    }
  }, [isFocused, view]);

  const startTripEdit = (tripId: string) => {
    edit.current = { tripId, openedAt: now() };
    logOpenTripEditFromReport(tripId);
    navigateToTripDetail(tripId, 'report');
  };
  return { startTripEdit, isSending };
}

const wasEditedSince = (date?: Date): boolean =>
  date !== undefined && !TripDAO().getAll('updatedAt > $0', date).isEmpty();

/** Nothing for a trip that is not on this phone. */
function getActions({ tripId, openedAt }: TripEdit): string[] | undefined {
  const trip = getTrip(tripId);
  if (!trip) {
    return undefined;
  }
  if (trip.updatedAt && trip.updatedAt > openedAt) {
    return trip.deletedAt ? ['edit', 'delete'] : ['edit'];
  }
  const latestTagEdit = getMostRecentTripTagEdit(tripId);
  return latestTagEdit && latestTagEdit > openedAt ? ['edit'] : [];
}
