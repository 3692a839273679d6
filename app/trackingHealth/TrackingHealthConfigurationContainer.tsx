import { useState } from 'react';
import { getTrackingSettings } from '../autotracking/trackingHealth';
import { AutoTrackingState } from '../database/schemas/appInstallation';
import type { TrackingHealthSettings } from '../telemetry/deviceStateEvents';
import { useFreshLook } from '../ui/useFreshLook';
import { useAutoTrackingState } from '../ui/useRecords';
import { TrackingHealthConfiguration } from './TrackingHealthConfiguration';
import { getTrackingHealthConfigurationCallbacks } from './trackingHealthConfigurationCallbacks';

const CONTEXT = 'tracking_health_configuration';

/** `isSetup`: auto tracking is about to be switched on. */
export function TrackingHealthConfigurationContainer({ isSetup = false }: { isSetup?: boolean }) {
  const { autoTrackingState } = useAutoTrackingState();
  const [settings, setSettings] = useState<TrackingHealthSettings>();
  const [load] = useState(() => async () => {
    try {
      setSettings(await getTrackingSettings(CONTEXT));
    } catch {
      // Reported where it failed. What was shown stands.
    }
  });
  useFreshLook(load);

  return (
    settings && (
      <TrackingHealthConfiguration
        trackingSettings={settings}
        isTrackingOff={!isSetup && autoTrackingState === AutoTrackingState.OFF}
        trackingHealthConfigurationCallbacks={getTrackingHealthConfigurationCallbacks(settings, CONTEXT, load)}
      />
    )
  );
}
