import { getUser } from '../domain/user';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { now } from '../foundation/clock';
import { millisSince } from '../foundation/dates';
import { logError, logRecoverableException } from '../foundation/log';
import { network } from '../platform/network';
import { logGraphQlOperationOutcome } from '../telemetry/events';
import { getAppInfoHeaders, getBaseUrl, httpClient } from './httpClient';

const DEFAULT_TIMEOUT = 10_000;

interface QueryOptions {
  query: string;
  variables?: Record<string, unknown>;
  /** `timeout` in milliseconds. */
  context?: { timeout?: number };
  /** Answers are not kept yet. */
  fetchPolicy: 'no-cache';
}

/** `data` is missing whenever `error` is set. */
export interface GraphqlResponse<Data> {
  data?: Data;
  error?: { timeout: boolean; unauthenticated: boolean; message?: string };
  info: { elapsedMilliseconds: number };
}

interface GraphqlError {
  message: string;
  extensions?: { code?: string };
}

class StatusError extends Error {
  constructor(readonly status: number) {
    super(`The server answered with status ${status}`);
  }
}

/** The server answered with a list of errors. */
class RefusedError extends Error {
  constructor(readonly first: GraphqlError) {
    super(first.message);
  }
}

export const GraphqlClient = { query };

/** Never throws: each failure comes back as `error`. `operationName` stands for the query in analytics. */
async function query<Data>(operationName: string, options: QueryOptions): Promise<GraphqlResponse<Data>> {
  const start = now();
  const abort = new AbortController();
  const timer = setBackgroundTimeout(() => abort.abort(), options.context?.timeout ?? DEFAULT_TIMEOUT);
  try {
    const data = await send<Data>(options, abort.signal);
    const elapsedMilliseconds = millisSince(start);
    if (data) {
      logOutcome(operationName, elapsedMilliseconds, { characters: JSON.stringify(data).length });
    }
    return { data, info: { elapsedMilliseconds } };
  } catch (error) {
    const elapsedMilliseconds = millisSince(start);
    const timeout = abort.signal.aborted || (error instanceof StatusError && error.status === 408);
    logOutcome(operationName, elapsedMilliseconds, { isError: true, timeout });
    (timeout ? logRecoverableException : logError)(error, `graphqlClient#doRequest - ${operationName}`);
    const unauthenticated = error instanceof RefusedError && error.first.extensions?.code === 'AUTHENTICATION_ERROR';
    const message = error instanceof Error ? error.message : String(error);
    return { error: { timeout, unauthenticated, message }, info: { elapsedMilliseconds } };
  } finally {
    clearBackgroundTimeout(timer);
  }
}

async function send<Data>({ query, variables }: QueryOptions, signal: AbortSignal): Promise<Data | undefined> {
  const response = await httpClient(`${getBaseUrl()}jv-services/graphql`, {
    method: 'POST',
    headers: {
      'Content-Type': 'application/json',
      ...getAuthorization(),
      ...getAppInfoHeaders(),
      'jv-schema-version': '2',
    },
    body: JSON.stringify({ query, variables }),
    signal,
  });
  if (response.status >= 300) {
    throw new StatusError(response.status);
  }
  const answer: { data?: Data | null; errors?: GraphqlError[] } = await response.json();
  if (answer.errors?.[0]) {
    throw new RefusedError(answer.errors[0]);
  }
  return answer.data ?? undefined;
}

/** Nobody waits for it. */
async function logOutcome(
  name: string,
  milliseconds: number,
  { characters = 0, isError = false, timeout = false },
): Promise<void> {
  const hasInternetConnection = await network()
    .isReachable()
    .catch(() => undefined);
  logGraphQlOperationOutcome({ name, milliseconds, characters, isError, timeout, hasInternetConnection });
}

function getAuthorization(): Record<string, string> {
  const user = getUser();
  return user?.id && user.authToken ? { Authorization: `${user.id}:${user.authToken}` } : {};
}
