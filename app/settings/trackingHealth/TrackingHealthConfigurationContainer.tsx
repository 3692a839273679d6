import { useEffect, useRef, useState } from 'react';
import { getTrackingSettings } from '../../autotracking/trackingHealth';
import type { TrackingHealthSettings } from '../../telemetry/deviceStateEvents';
import { useAppActive } from '../../ui/useAppActive';
import { TrackingHealthConfiguration } from './TrackingHealthConfiguration';
import { getTrackingHealthConfigurationCallbacks } from './trackingHealthConfigurationCallbacks';

const CONTEXT = 'tracking_health_configuration';

/** Looks at the phone's settings anew whenever the person may have changed them. */
export function TrackingHealthConfigurationContainer() {
  const [settings, setSettings] = useState<TrackingHealthSettings>();
  const isShown = useRef(false);
  const [load] = useState(() => async () => {
    try {
      const current = await getTrackingSettings(CONTEXT);
      if (isShown.current) {
        setSettings(current);
      }
    } catch {
      // Reported where it failed. What was shown stands.
    }
  });
  useEffect(() => {
    isShown.current = true;
    load();
    return () => {
      isShown.current = false;
    };
  }, [load]);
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
