import type { ComponentProps } from 'react';
import { getTrip } from '../domain/tripQueries';
import { Icon } from '../images/icons';
import { t } from '../localization/translations';
import { IconButton } from '../ui/IconButton';
import { isManualTrip } from './manualTripRules';

interface SplitMapTriggerProps extends Partial<ComponentProps<typeof IconButton>> {
  tripId: string;
  onPress: () => void;
  color?: string;
}

/** Only recorded trips can be split. */
export function SplitMapTrigger({ tripId, color, ...props }: SplitMapTriggerProps) {
  const trip = getTrip(tripId);
  return trip && !isManualTrip(trip) ? (
    <IconButton label={t('accessibility.split_trip')} icon={Icon.scissors} tintColor={color} {...props} />
  ) : null;
}
