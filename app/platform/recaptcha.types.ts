import type { Ref } from 'react';

export interface RecaptchaPageHandle {
  /** Asks for a new token. */
  refresh(): void;
}

/** A page on which Google tells people from programs: "invisible" by itself, "visible" by a question. */
export interface RecaptchaPageProps {
  ref?: Ref<RecaptchaPageHandle>;
  kind: 'invisible' | 'visible';
  siteKey: string;
  /** Of the server that checks the token. */
  baseUrl: string;
  /** An invisible page brings its first token by itself. */
  onToken(token: string): void;
  /** The answer was not used in time. */
  onExpire?(): void;
  onLoad?(): void;
}
