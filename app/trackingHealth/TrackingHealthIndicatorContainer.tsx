import { useEffect, useRef, useState } from 'react';
import { getTrackingSettings, isTrackingHealthIndicatorSuppressed } from '../autotracking/trackingHealth';
import { getProblemCount } from '../autotracking/trackingHealthRules';
import { navigate } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { interactions } from '../platform/interactions';
import { logButtonPressedEvent } from '../telemetry/analytics';
import { useAppActive } from '../ui/useAppActive';
import { TrackingHealthIndicator } from './TrackingHealthIndicator';

interface TrackingHealthIndicatorContainerProps {
  /** Of the screen that it stands on. */
  navigation?: { addListener(event: 'focus', listener: () => void): () => void };
  compactMode?: boolean;
  isEligable?: boolean;
  /** Names the screen in analytics. */
  context: string;
}

/** Looks anew whenever the person may have changed a setting. */
export function TrackingHealthIndicatorContainer({
  navigation,
  compactMode,
  isEligable = true,
  context,
}: TrackingHealthIndicatorContainerProps) {
  const [problemCount, setProblemCount] = useState(-1);
  const cancelRefresh = useRef<() => void>(undefined);
  const [refresh] = useState(() => () => {
    cancelRefresh.current?.();
    let isWanted = true;
    const cancel = interactions().runAfter(async () => {
      try {
        const settings = await getTrackingSettings('tracking_health_configuration');
        if (isWanted) {
          setProblemCount(getProblemCount(settings));
        }
      } catch {
        // Reported where it failed. The last count stands.
      }
    });
    cancelRefresh.current = () => {
      isWanted = false;
      cancel();
    };
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: what was off may have been changed meanwhile
  useEffect(refresh, [refresh, isEligable]);
  useAppActive(refresh);
  useEffect(() => navigation?.addListener('focus', refresh), [navigation, refresh]);
  useEffect(() => () => cancelRefresh.current?.(), []);

  if (isTrackingHealthIndicatorSuppressed()) {
    return null;
  }
  const press = () => {
    logButtonPressedEvent('tracking_health_indicator', context);
    navigate(RouteNames.TrackingHealthConfiguration);
  };
  return (
    <TrackingHealthIndicator
      problemCount={problemCount}
      compactMode={compactMode}
      visible={isEligable}
      onPress={press}
    />
  );
}
