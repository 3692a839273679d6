import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

export function getSha256(text: string): string {
  return bytesToHex(sha256(utf8ToBytes(text)));
}

/**
 * Proves the user's identity to the help centre. Undefined without the key, which comes from the remote configuration.
 */
export function getEncryptedHelpscoutSignature(text: string, key: string): string | undefined {
  return key ? bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(text))) : undefined;
}
