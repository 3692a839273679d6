import { getUser } from '../../database/user';
import { UserDAO } from '../../database/userDatabase';
import { notify } from '../../foundation/logUtil';
import { GraphqlClient } from '../../requests/graphqlClient';

const UPDATE_PASSWORD = `
  mutation UserUpdatePassword($password: String!) {
    userUpdatePassword(input: { password: $password }) {
      user {
        name
      }
      authData {
        userId
        authenticationToken
      }
    }
  }`;

const UPDATE_COUNTRY = `
  mutation UserUpdateCountry($countryId: String!) {
    userUpdate(input: { attributes: { countryId: $countryId } }) {
      user {
        name
        address
        country {
          id
          name
        }
      }
    }
  }`;

interface PasswordAnswer {
  userUpdatePassword?: { authData?: { authenticationToken?: string | null } | null } | null;
}

// Both functions return whether the server has accepted the change, and never reject.

/** Also replaces the user's token: the server issues a new one together with the new password. */
export async function updatePassword(password: string): Promise<boolean> {
  try {
    const { data, error } = await GraphqlClient.mutate<PasswordAnswer>('userUpdatePasswordMutation', {
      mutation: UPDATE_PASSWORD,
      variables: { password },
    });
    if (error) {
      throw error;
    }
    const token = data?.userUpdatePassword?.authData?.authenticationToken;
    if (!token) {
      throw new Error('userUpdate | Auth token not found');
    }
    const user = getUser();
    if (!user) {
      throw new Error('userUpdate | User not found');
    }
    UserDAO().setValue(user, 'authToken', token);
    return true;
  } catch (error) {
    return logFailure(error, 'userUpdate # updatePassword');
  }
}

/** Changes the country on the server only. The next sync updates the user record on the phone. */
export async function updateCountry(countryId: string): Promise<boolean> {
  const { error } = await GraphqlClient.mutate('userUpdateCountryMutation', {
    mutation: UPDATE_COUNTRY,
    variables: { countryId },
  });
  return error ? logFailure(error, 'userUpdate # updateCountry') : true;
}

function logFailure(error: unknown, context: string): false {
  notify(error, { context });
  return false;
}
