import type { RecordResults } from '../database/dataAccess';
import type { AppMessageRecord } from '../database/schemas/appMessage';
import { AppMessageDAO } from '../database/userDatabase';
import { now } from '../foundation/clock';

/**
 * The server's messages for one part of the app, live and the newest first. What is to be shown only later than now stays
 * out, however long the list is observed.
 */
export function getAppMessagesByNewest(component: string, onlyOpen = false): RecordResults<AppMessageRecord> {
  const due = AppMessageDAO()
    .getAll()
    .filtered('component == $0 AND (showAt == null OR showAt < $1) AND outdatedAt == null', component, now());
  const wanted = onlyOpen ? due.filtered('dismissedAt == null AND actedAt == null') : due;
  return wanted.sorted('createdAt', true);
}
