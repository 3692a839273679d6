import { useState } from 'react';
import { type AutoTrackingMethod, getAutoTrackingMethod } from '../../database/autoTrackingSettings';
import { AutoTrackingState } from '../../database/schemas/appInstallation';
import { TrackingSettingDAO } from '../../database/userDatabase';
import { getAutoTrackingSettings } from '../../domain/autoTracking/trackingSettings';
import { useDataList } from '../../ui/useDataList';
import { useAutoTrackingState } from '../../ui/useRecords';

export interface AutoTrackingChoices {
  /** By which this phone notices drives; "none" also while auto tracking is off on it. */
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
  const { autoTrackingState } = useAutoTrackingState();
  const method = autoTrackingState === AutoTrackingState.OFF ? 'none' : getAutoTrackingMethod();
  const { tripTypeSelectionStrategy: categorisation, vehicleId, organisationId } = getAutoTrackingSettings();
  return { method, categorisation, vehicleId, organisationId };
}
