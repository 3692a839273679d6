import { useEffect, useState } from 'react';
import { TripStatus, type TripStatusValue } from '../tracking/tripStatus';
import { useAppActive } from '../ui/useAppActive';

export function useTripStatus(): { status: TripStatusValue } {
  const [status, setStatus] = useState<TripStatusValue>('STARTING');
  const refreshStatus = () => setStatus(TripStatus.getCurrentStatus());
  useAppActive(refreshStatus);
  useEffect(() => {
    setStatus(TripStatus.getCurrentStatus());
    TripStatus.addListener('statusChange', setStatus);
    return () => TripStatus.removeListener('statusChange', setStatus);
  }, []);
  return { status };
}
