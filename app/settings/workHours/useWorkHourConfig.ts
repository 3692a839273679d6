import { useMemo } from 'react';
import { getWorkHourConfig, type WorkHourConfig } from '../../domain/workHours/workHours';
import { useUser } from '../../ui/useRecords';

/**
 * Returns the user's work hours. The object stays the same until they change, even if other fields of the user change.
 */
export function useWorkHourConfig(): WorkHourConfig {
  const { data: user } = useUser();
  const stored = user?.workHourSettings;
  // biome-ignore lint/correctness/useExhaustiveDependencies: read from the record, which is live
  return useMemo(() => getWorkHourConfig(), [stored]);
}
