import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

export function getSha256(text: string): string {
  return bytesToHex(sha256(utf8ToBytes(text)));
}

/** Proves to the help centre who the user is. Without a key, which comes from remote configuration, nobody can. */
export function getEncryptedHelpscoutSignature(text: string, key: string): string | undefined {
  return key ? bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(text))) : undefined;
}
