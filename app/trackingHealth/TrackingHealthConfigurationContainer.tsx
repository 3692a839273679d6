import { useEffect, useState } from 'react';
import { getTrackingSettings } from '../autotracking/trackingHealth';
import type { TrackingHealthSettings } from '../telemetry/deviceStateEvents';
import { useAppActive } from '../ui/useAppActive';
import { TrackingHealthConfiguration } from './TrackingHealthConfiguration';
import { getTrackingHealthConfigurationCallbacks } from './trackingHealthConfigurationCallbacks';

const CONTEXT = 'tracking_health_configuration';

/** Looks at the phone's settings anew whenever the person may have changed them. */
export function TrackingHealthConfigurationContainer() {
  const [settings, setSettings] = useState<TrackingHealthSettings>();
  const [load] = useState(() => async () => {
    try {
      setSettings(await getTrackingSettings(CONTEXT));
    } catch {
      // Reported where it failed. What was shown stands.
    }
  });
  useEffect(() => void load(), [load]);
  useAppActive(load);

  return (
    settings && (
      <TrackingHealthConfiguration
        trackingSettings={settings}
        trackingHealthConfigurationCallbacks={getTrackingHealthConfigurationCallbacks(settings, CONTEXT, load)}
      />
    )
  );
}
