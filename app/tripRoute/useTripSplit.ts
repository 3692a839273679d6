import { useEffect, useRef, useState } from 'react';
import { sendTrip } from '../edits/sendTrip';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { t } from '../localization/translations';
import { showServerErrorAlert } from '../ui/alerts';
import { toast } from '../ui/toasts';
import { useSingleRun } from '../ui/useSingleRun';
import { doTripSplitMutation, type SplitTripPart, splitTrip, type TripSplitVariables } from './splitRequest';

const PREVIEW_DELAY = 300;

interface SplitPlace {
  lat: number;
  lon: number;
  locationId?: string;
}

/** Previews the two trips once the user has stopped moving the split point. `confirmSplit` splits the trip there. */
export function useTripSplit(tripId: string, place: SplitPlace | undefined, onSplittingTripDone: () => void) {
  const [previewTrips, setPreviewTrips] = useState<SplitTripPart[]>();
  const commit = useSingleRun(async (values: SplitPlace) => {
    if (await splitTrip({ tripId, ...values })) {
      toast.show(t('split_map.success_message'), { type: 'customToast' });
      onSplittingTripDone();
    } else {
      showServerErrorAlert();
    }
  });

  const isCommitting = useRef(false);
  isCommitting.current = commit.isRunning;
  const { lat, lon, locationId } = place ?? {};
  useEffect(() => {
    setPreviewTrips(undefined);
    if (lat === undefined || lon === undefined) {
      return;
    }
    // Ignore the answer if the user has chosen another place in the meantime.
    let isCurrent = true;
    const preview = async (variables: TripSplitVariables) => {
      await sendTrip(tripId, variables.locationId);
      const answer = isCurrent && !isCommitting.current ? await doTripSplitMutation(variables) : undefined;
      if (isCurrent && !isCommitting.current) {
        setPreviewTrips(answer?.trips);
        if (!answer) {
          showServerErrorAlert();
        }
      }
    };
    const timer = setBackgroundTimeout(() => preview({ tripId, lat, lon, locationId, preview: true }), PREVIEW_DELAY);
    return () => {
      isCurrent = false;
      clearBackgroundTimeout(timer);
    };
  }, [tripId, lat, lon, locationId]);

  return { previewTrips, isTripSplitLoading: commit.isRunning, confirmSplit: () => place && commit.run(place) };
}
