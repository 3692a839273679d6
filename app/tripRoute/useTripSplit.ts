import { useEffect, useRef, useState } from 'react';
import { sendTrip } from '../edits/sendTrip';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { t } from '../localization/translations';
import { showServerErrorAlert } from '../ui/alerts';
import { toast } from '../ui/toasts';
import { useSingleRun } from '../ui/useSingleRun';
import { doTripSplitMutation, type SplitTripPart, splitTrip, type TripSplitVariables } from './splitRequest';

const PREVIEW_DELAY_MILLIS = 300;

interface SplitPlace {
  lat: number;
  lon: number;
  locationId?: string;
}

/**
 * Requests a preview of the two trips after the user has stopped moving the split point. `confirmSplit` splits the trip
 * there.
 */
export function useTripSplit(tripId: string, place: SplitPlace | undefined, onSplittingTripDone: () => void) {
  const [previewTrips, setPreviewTrips] = useState<SplitTripPart[]>();
  const splitRun = useSingleRun(async (values: SplitPlace) => {
    if (await splitTrip({ tripId, ...values })) {
      toast.show(t('split_map.success_message'), { type: 'customToast' });
      onSplittingTripDone();
    } else {
      showServerErrorAlert();
    }
  });

  const isSplitting = useRef(false);
  isSplitting.current = splitRun.isRunning;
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
      const answer = isCurrent && !isSplitting.current ? await doTripSplitMutation(variables) : undefined;
      if (isCurrent && !isSplitting.current) {
        setPreviewTrips(answer?.trips);
        if (!answer) {
          showServerErrorAlert();
        }
      }
    };
    const timer = setBackgroundTimeout(
      () => preview({ tripId, lat, lon, locationId, preview: true }),
      PREVIEW_DELAY_MILLIS,
    );
    return () => {
      isCurrent = false;
      clearBackgroundTimeout(timer);
    };
  }, [tripId, lat, lon, locationId]);

  return { previewTrips, isTripSplitLoading: splitRun.isRunning, confirmSplit: () => place && splitRun.run(place) };
}
