import type { ChangeResource } from '../database/changeResources';
import { getAppInfoHeaders } from '../requests/httpClient';

export interface RestRequest {
  method: 'GET' | 'POST';
  headers: Record<string, string>;
  body?: string;
}

interface SyncContents {
  /** The `syncId` of the person's previous sync; missing before the first. */
  lastSync?: string;
  changes?: ChangeResource[];
  /** By which the server knows this phone after the next sign-in too. */
  appInstallationId?: string;
  /** In which the phone stores routes, if they may come so. */
  storedForm?: string;
  /** Completes the consistency check that the server asked for. */
  consistencyCheckId?: string;
  headers?: Record<string, string>;
}

/** A request in the name of a person. A POST carries the body of a sync. */
export function getRequest(
  method: RestRequest['method'],
  userId: string | undefined,
  authToken: string | undefined,
  { lastSync, changes = [], appInstallationId, storedForm, consistencyCheckId, headers }: SyncContents = {},
): RestRequest {
  const request: RestRequest = {
    method,
    headers: {
      Accept: 'application/json',
      'Content-Type': 'application/json',
      // The server expects both names, although the body is plain text.
      'Content-Encoding': 'gzip',
      'JV-Content-Encoding': 'gzip',
      Authorization: userId && authToken ? `${userId}:${authToken}` : '',
      ...getAppInfoHeaders(),
      ...headers,
    },
  };
  if (method === 'POST') {
    const syncConsistencyCheck = consistencyCheckId ? { id: consistencyCheckId, event: 'complete' } : undefined;
    request.body = JSON.stringify({ lastSync, appInstallationId, storedForm, data: changes, syncConsistencyCheck });
  }
  return request;
}
