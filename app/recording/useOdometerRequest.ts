import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { interactions } from '../platform/interactions';
import { controlFlowEvent } from '../store/controlActions';
import { odometerReadingModalParams } from '../store/odometerReadingModalParams';
import { isSheetOpen } from '../store/slices/sheetsSlice';

/**
 * A trip may wait for the odometer reading before it starts. As soon as the modal for the reading closes, for whatever
 * reason, this sends the event that continues the start, and clears the modal's parameters.
 */
export function useOdometerRequest(): void {
  const dispatch = useDispatch();
  const isOpen = useSelector(isSheetOpen('odometerReading'));
  useEffect(() => {
    if (!isOpen) {
      return;
    }
    return () => {
      const params = odometerReadingModalParams.get();
      odometerReadingModalParams.clear();
      if (params.onFinishedEvent) {
        const event = controlFlowEvent(params.onFinishedEvent, params);
        interactions().runAfter(() => dispatch(event));
      }
    };
  }, [isOpen, dispatch]);
}
