import { useDispatch } from 'react-redux';
import { navigate } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import type { Dispatch } from '../store/dispatch';
import { setEmail } from '../store/loginActions';

/** Opens the login with the address from the sign-up, because that address already has an account. */
export function useLoginInstead(email?: string): () => void {
  const dispatch = useDispatch<Dispatch>();
  return () => {
    if (email) {
      dispatch(setEmail(email));
    }
    navigate(email ? RouteNames.UserLoginStepPassword : RouteNames.UserLoginStepEmail);
  };
}
