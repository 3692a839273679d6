import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { interactions } from '../platform/interactions';
import { controlFlowEvent } from '../store/controlActions';
import { odometerReadingModalParams } from '../store/odometerReadingModalParams';
import { isSheetOpen } from '../store/slices/sheetsSlice';

/**
 * Whoever waits for a reading, such as the start of a trip, hears of it once the modal is gone, whatever has closed it. The
 * next one begins afresh.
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
