import { Base64 } from '../foundation/base64';
import { getSha256 } from '../foundation/signatures';
import { formatNow } from '../localization/dateFormats';

interface WebLoginUser {
  id: string;
  authToken?: string | null;
}

/**
 * Returns the path of a link that opens `path` on the server's web site, already signed in. The link is valid only
 * today. Returns nothing if nobody is signed in.
 */
export function getEncryptedAuthLogin(user: WebLoginUser | null | undefined, path: string): string | undefined {
  if (!user?.authToken) {
    return undefined;
  }
  const digest = getSha256(user.authToken + formatNow('YYYY-MM-DD'));
  return `/l/${encodeURIComponent(Base64.btoa(`${user.id}:${digest}:${toLatin1(path)}`))}`;
}

/** Percent-encodes characters beyond Latin-1, because `btoa` rejects them. In an address, both forms mean the same. */
function toLatin1(path: string): string {
  return path.replace(/[\u0100-\uffff]+/g, encodeURIComponent);
}
