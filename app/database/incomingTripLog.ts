import { now } from '../foundation/clock';
import { createUuid } from '../platform/uuid';
import type { RecordValues } from './recordTypes';
import type { LogItemRecord } from './schemas/logItem';
import { TripDAO } from './userDatabase';

interface ServerLogItem {
  time?: string | null;
  type: number;
  data: unknown;
}

/**
 * The server's log entries have no ids. Entries that are already stored keep theirs: with new ids, each sync would
 * write the whole log again.
 */
export function convertTripLog(tripId: string, items: ServerLogItem[]): RecordValues<LogItemRecord>[] {
  const storedIds = getStoredIds(tripId);
  return items.map(({ time, type, data }) => {
    const entry = { time: time ? new Date(time) : now(), type, data: JSON.stringify(data ?? {}) };
    const id = storedIds.get(getContent(entry))?.shift() ?? createUuid();
    return { ...entry, id, deletedAt: null };
  });
}

/** The ids of the stored entries, by content. Equal entries share a key. */
function getStoredIds(tripId: string): Map<string, string[]> {
  const ids = new Map<string, string[]>();
  for (const entry of TripDAO().get(tripId)?.log ?? []) {
    const content = getContent(entry);
    ids.set(content, [...(ids.get(content) ?? []), entry.id]);
  }
  return ids;
}

function getContent({ time, type, data }: Pick<LogItemRecord, 'time' | 'type' | 'data'>): string {
  return `${time.getTime()} ${type} ${data}`;
}
