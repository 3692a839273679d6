import { createHash, randomBytes } from 'node:crypto';

/** Long enough that nobody guesses it, so a plain hash of it may be stored. */
export function createToken(): string {
  return randomBytes(32).toString('hex');
}

/** What the server keeps of a token: whoever reads the database cannot sign in with it. */
export function hashToken(token: string): string {
  return createHash('sha256').update(token).digest('hex');
}
