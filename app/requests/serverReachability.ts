import { addBackgroundTimeout } from '../foundation/asyncHelpers';
import { getBaseUrl, httpClient } from './httpClient';

const LIMIT_MILLIS = 10_000;

/** Any answer will do. */
export async function isServerReachable(): Promise<boolean> {
  try {
    await addBackgroundTimeout(httpClient(getBaseUrl(), { method: 'HEAD' }), LIMIT_MILLIS, 'connection');
    return true;
  } catch {
    return false;
  }
}
