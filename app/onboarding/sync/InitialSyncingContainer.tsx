import { useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { UserState } from '../../database/userState';
import { setBackgroundTimeout } from '../../foundation/backgroundTimeouts';
import { getConfig } from '../../foundation/config';
import { openExternalLink } from '../../navigation/externalLinks';
import { controlFlowEvent } from '../../store/controlActions';
import type { Dispatch } from '../../store/dispatch';
import type { StoreState } from '../../store/rootReducer';
import { InitialSyncing } from './InitialSyncing';
import { useInitialSync } from './useInitialSync';
import { useSyncProgress } from './useSyncProgress';

const FINISH_DELAY_MILLIS = 800;

export function InitialSyncingContainer() {
  const dispatch = useDispatch<Dispatch>();
  const tripCount = useSelector(({ selection }: StoreState) => selection.initialTripCount);
  const { status, attempt, start } = useInitialSync();
  const progress = useSyncProgress(tripCount, attempt, status === 'loading');
  const [isFinishing, setFinishing] = useState(false);

  const finish = () => {
    setFinishing(true);
    setBackgroundTimeout(() => dispatch(controlFlowEvent('INITIAL_SYNC_DONE')), FINISH_DELAY_MILLIS);
  };
  const { SUPPORT_EMAIL } = getConfig();
  const contactSupport = () => {
    const subject = `Sync error, ${UserState.get().userId || '[undefined]'}`;
    openExternalLink(`mailto:${SUPPORT_EMAIL}?subject=${encodeURIComponent(subject)}`);
  };
  return (
    <InitialSyncing
      status={status}
      progress={progress}
      isFinishing={isFinishing}
      finish={finish}
      restart={start}
      contactSupport={SUPPORT_EMAIL ? contactSupport : undefined}
    />
  );
}
