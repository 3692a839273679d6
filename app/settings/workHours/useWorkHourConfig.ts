import { useMemo } from 'react';
import { getWorkHourConfig, type WorkHourConfig } from '../../domain/workHours/workHours';
import { useUser } from '../../ui/useRecords';

/** The person's work hours. The same object comes until they change, whatever else of the person does. */
export function useWorkHourConfig(): WorkHourConfig {
  const { data: user } = useUser();
  const stored = user?.workHourSettings;
  // biome-ignore lint/correctness/useExhaustiveDependencies: read from the record, which is live
  return useMemo(() => getWorkHourConfig(), [stored]);
}
