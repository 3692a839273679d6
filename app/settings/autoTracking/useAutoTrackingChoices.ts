import { useState } from 'react';
import { type AutoTrackingMethod, getAutoTrackingMethod } from '../../database/autoTrackingSettings';
import { TrackingSettingDAO } from '../../database/userDatabase';
import { getAutoTrackingSettings } from '../../domain/autoTracking/trackingSettings';
import { useDataList } from '../../ui/useDataList';

export interface AutoTrackingChoices {
  method: AutoTrackingMethod;
  /** How new trips get their type. */
  categorisation: string;
  /** Missing where the latest trip decides. */
  vehicleId: string | null;
  organisationId: string | null;
}

/** Follows the settings, which the control flow and the server change too. */
export function useAutoTrackingChoices(): AutoTrackingChoices {
  const [records] = useState(() => TrackingSettingDAO().getAll());
  useDataList(records);
  const { tripTypeSelectionStrategy: categorisation, vehicleId, organisationId } = getAutoTrackingSettings();
  return { method: getAutoTrackingMethod(), categorisation, vehicleId, organisationId };
}
