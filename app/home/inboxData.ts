import { useMemo } from 'react';
import { openDatabases } from '../database/openDatabases';
import { getAllTripsQuery } from '../domain/tripQueries';
import { getMaximumDateForTripDateEdits } from '../domain/userFacts';
import { isVehicleActive } from '../domain/vehicles';
import { doesReviewedOrPendingItemsExist, onlyOfVehiclesInUse } from '../edits/tripReview';
import { logError } from '../foundation/log';
import { t } from '../localization/translations';
import { useDataList } from '../ui/useDataList';
import { useVehiclesData } from '../ui/useRecords';
import { useToday } from '../ui/useToday';

/** The trips that wait for a review, newest first. Without a vehicle in use, those of all vehicles. */
export function useInboxData() {
  const { vehicles } = useVehiclesData();
  const hasVehicle = vehicles.some(isVehicleActive);
  const vehiclesInUse = vehicles.map(({ id, archivedAt }) => `${id} ${archivedAt?.getTime()}`).join();
  const database = openDatabases.user;
  const today = useToday();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the query belongs to the database and its vehicles, and its last date moves on
  const trips = useMemo(() => {
    const unreviewed = getAllTripsQuery('desc', { unreviewedOnly: true });
    const waiting = hasVehicle ? onlyOfVehiclesInUse(unreviewed) : unreviewed;
    return waiting.filtered('startAt <= $0', getMaximumDateForTripDateEdits());
  }, [hasVehicle, vehiclesInUse, database, today]);
  const { data } = useDataList(trips);
  return { inboxData: data };
}

export type UndoToastKind = 'delete' | 'all';

export function getTextForUndoToast(kind: UndoToastKind, itemCount = 0): string {
  if (kind === 'delete') {
    return t('trips.inbox.undobar.delete');
  }
  if (itemCount === 0) {
    logError(new Error('unexpected batch size'), 'getTextForTripInboxUndoToast');
  }
  return itemCount === 1 ? t('trips.inbox.undobar.category') : t('trips.inbox.undobar.batch', { itemCount });
}

/** Deleted trips count, too. */
export const isFirstTripInboxUsage = (): boolean => !doesReviewedOrPendingItemsExist();
