import { useEffect, useState } from 'react';
import { processState } from '../../platform/processState';
import { askForFeature } from '../../rollout/featureFlags';

const LIMIT_MILLIS = 10_000;

const memory = processState(() => ({ areMissing: false }));

/**
 * Whether the server sends no e-mails, so that only whoever runs it can see what stands in them. The step before the one
 * that waits for an e-mail asks too: then nothing changes there before its person's eyes.
 */
export function useMissingEmails(): boolean {
  const [areMissing, setMissing] = useState(memory.areMissing);
  useEffect(() => {
    askForFeature('no_emails', LIMIT_MILLIS).then((answer = memory.areMissing) => {
      memory.areMissing = answer;
      setMissing(answer);
    });
  }, []);
  return areMissing;
}
