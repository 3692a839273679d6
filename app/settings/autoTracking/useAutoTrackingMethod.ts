import { useState } from 'react';
import { type AutoTrackingMethod, getAutoTrackingMethod } from '../../database/autoTrackingSettings';
import { TrackingSettingDAO } from '../../database/userDatabase';
import { useDataList } from '../../ui/useDataList';

/** Follows the settings, which the control flow and the server change too. */
export function useAutoTrackingMethod(): AutoTrackingMethod {
  const [settings] = useState(() => TrackingSettingDAO().getAll());
  useDataList(settings);
  return getAutoTrackingMethod();
}
