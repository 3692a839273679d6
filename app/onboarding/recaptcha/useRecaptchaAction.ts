import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import type { Recaptcha } from './useRecaptcha';

type RecaptchaAction = (token: string, type: 'invisible' | 'visible') => void;

/**
 * Sends a request as soon as it has a reCAPTCHA token. If the server refuses the token, sends the request again with
 * the next one, so that the user doesn't have to press the button again.
 */
export function useRecaptchaAction(
  action: RecaptchaAction,
  recaptcha: Recaptcha,
  recaptchaTimeoutOrDuplicateError?: string,
  recaptchaError?: string,
) {
  const { recaptchaToken, recaptchaType, isLoading, invisibleRecaptchaTokenError, visualRecaptchaTokenError } =
    recaptcha;
  const isFocused = useIsFocused();
  const hasRequested = useRef(false);
  const [isPending, setPending] = useState(false);
  const latestAction = useRef(action);
  latestAction.current = action;
  const usableToken = invisibleRecaptchaTokenError || visualRecaptchaTokenError ? undefined : recaptchaToken;

  const performWithRecaptcha = () => {
    hasRequested.current = true;
    if (usableToken) {
      action(usableToken, recaptchaType);
    } else {
      setPending(true);
      recaptcha.fetchRecaptchaTokenHighPriority();
    }
  };

  useEffect(() => {
    const wasRefused = recaptchaError || recaptchaTimeoutOrDuplicateError || invisibleRecaptchaTokenError;
    if (isFocused && hasRequested.current && wasRefused) {
      setPending(true);
    }
  }, [isFocused, recaptchaError, recaptchaTimeoutOrDuplicateError, invisibleRecaptchaTokenError]);

  useEffect(() => {
    if (visualRecaptchaTokenError) {
      setPending(false);
    }
  }, [visualRecaptchaTokenError]);

  useEffect(() => {
    if (isPending && !isLoading && usableToken) {
      setPending(false);
      latestAction.current(usableToken, recaptchaType);
    }
  }, [isPending, isLoading, usableToken, recaptchaType]);

  return {
    performWithRecaptcha,
    /** The user has pressed the button, but the request still waits for a token. */
    isWaitingForToken: isPending && isLoading,
  };
}
