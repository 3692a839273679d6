import { GraphqlClient } from '../../requests/graphqlClient';
import { isValidEmailAddress } from '../formChecks';

/** "unknown" means that the server didn't answer, or that its answer is unclear. */
export type EmailStatus = 'invalid' | 'available' | 'taken' | 'unknown';

interface Answer {
  userEmailValidate?: { valid?: boolean; errors?: { id: string; message: string }[] | null } | null;
}

const QUERY = `query UserEmailValidateQuery($email: String!) {
  userEmailValidate(email: $email) { valid errors { id message } }
}`;

/** The answer only adds a check mark beside the text, so it isn't worth a longer wait. */
const TIMEOUT_MILLIS = 2000;

export async function attemptUserEmailValidation(email: string): Promise<EmailStatus> {
  if (!isValidEmailAddress(email)) {
    return 'invalid';
  }
  const { data } = await GraphqlClient.query<Answer>('userEmailValidateQuery', {
    query: QUERY,
    variables: { email },
    fetchPolicy: 'no-cache',
    context: { timeout: TIMEOUT_MILLIS },
  });
  const { valid, errors } = data?.userEmailValidate ?? {};
  if (valid && !errors) {
    return 'available';
  }
  return errors?.some(({ id }) => id === 'email_exists') ? 'taken' : 'unknown';
}
