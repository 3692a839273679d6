import { addBackgroundTimeout } from '../foundation/asyncHelpers';
import { getCurrentLocale } from '../localization/translations';
import { getAPIUrl, getAppInfoHeaders, httpClient } from '../requests/httpClient';

/** Nobody looks at a spinner for longer: without an answer by then, the person is told and can try again. */
const LIMIT_MILLIS = 30_000;

/** What the server says to somebody who signs in or up. Only an accepted request has the first two. */
interface AccountAnswer {
  userId?: string;
  authenticationToken?: string;
  error?: string;
  /** The identity provider has to be asked anew. */
  refetch_token?: unknown;
  /** By the name of the field: what is wrong with it. */
  errors?: Record<string, string[]>;
}

export function postAccountRequest(path: string, body: object): Promise<Response> {
  const response = httpClient(getAPIUrl() + path, {
    method: 'POST',
    headers: {
      Accept: 'application/json',
      'Content-Type': 'application/json',
      // Android sends none by itself.
      'Accept-Language': getCurrentLocale(),
      ...getAppInfoHeaders(),
    },
    body: JSON.stringify(body),
  });
  return addBackgroundTimeout(response, LIMIT_MILLIS, path);
}

export async function requestCredentials(
  path: string,
  body: object,
): Promise<{ status: number; answer: AccountAnswer }> {
  const response = await postAccountRequest(path, body);
  // A server that is down for maintenance answers with a page.
  const answer = response.status >= 500 ? {} : await addBackgroundTimeout(response.json(), LIMIT_MILLIS, path);
  return { status: response.status, answer };
}

export function isAccepted(
  status: number,
  answer: AccountAnswer,
): answer is AccountAnswer & { userId: string; authenticationToken: string } {
  return status < 300 && Boolean(answer.userId && answer.authenticationToken);
}
