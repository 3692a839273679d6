import { useEffect, useState } from 'react';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../../foundation/backgroundTimeouts';
import { isValidEmailAddress } from '../formChecks';
import { attemptUserEmailValidation, type EmailStatus } from './emailAvailability';

const PAUSE_MILLIS = 600;

/** Asks the server about an address as soon as the person pauses; about the first one at once. */
export function useEmailStatus(email: string): EmailStatus {
  const [answer, setAnswer] = useState<{ email: string; status: EmailStatus }>();
  const [firstEmail] = useState(email);

  useEffect(() => {
    if (!isValidEmailAddress(email)) {
      return;
    }
    let isCurrent = true;
    const check = async () => {
      const status = await attemptUserEmailValidation(email);
      // What was asked about an older text says nothing of this one.
      if (isCurrent) {
        setAnswer({ email, status });
      }
    };
    const timeout = setBackgroundTimeout(check, email === firstEmail ? 0 : PAUSE_MILLIS);
    return () => {
      isCurrent = false;
      clearBackgroundTimeout(timeout);
    };
  }, [email, firstEmail]);

  return answer?.email === email ? answer.status : 'invalid';
}
