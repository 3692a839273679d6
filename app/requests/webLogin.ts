import { Base64 } from '../foundation/base64';
import { getSha256 } from '../foundation/signatures';
import { formatNow } from '../localization/dateFormats';

interface WebLoginUser {
  id: string;
  authToken?: string | null;
}

/**
 * The path by which the server's web site opens `path` already signed in. It holds for the phone's current day.
 * Nothing when nobody is signed in.
 */
export function getEncryptedAuthLogin(user: WebLoginUser | null | undefined, path: string): string | undefined {
  if (!user?.authToken) {
    return undefined;
  }
  const digest = getSha256(user.authToken + formatNow('YYYY-MM-DD'));
  return `/l/${encodeURIComponent(Base64.btoa(`${user.id}:${digest}:${toLatin1(path)}`))}`;
}

/** Base64 has no room for other characters; in an address they mean the same when they are percent-encoded. */
function toLatin1(path: string): string {
  return path.replace(/[\u0100-\uffff]+/g, encodeURIComponent);
}
