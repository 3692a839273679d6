import { useState } from 'react';
import { getTrackingSettings } from '../autotracking/trackingHealth';
import type { TrackingHealthSettings } from '../telemetry/deviceStateEvents';
import { useFreshLook } from '../ui/useFreshLook';
import { TrackingHealthConfiguration } from './TrackingHealthConfiguration';
import { getTrackingHealthConfigurationCallbacks } from './trackingHealthConfigurationCallbacks';

const CONTEXT = 'tracking_health_configuration';

export function TrackingHealthConfigurationContainer() {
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
        trackingHealthConfigurationCallbacks={getTrackingHealthConfigurationCallbacks(settings, CONTEXT, load)}
      />
    )
  );
}
