import { useDispatch } from 'react-redux';
import { ActionTypes } from '../store/actionTypes';
import { LoadingView } from '../ui/Loader';
import { ScreenView } from '../ui/ScreenView';
import { useRunOnce } from '../ui/useRunOnce';

/** Logs the user out. Afterwards, the logout opens the welcome screen, or the login if the user has to log in again. */
export function LogoutScreenContainer({ route }: { route: { params?: { email?: string } } }) {
  const dispatch = useDispatch();
  useRunOnce(() => dispatch({ type: ActionTypes.DO_LOGOUT, email: route.params?.email }));
  return (
    <ScreenView type="secondary" fullscreen scrollable={false} centerChildren>
      <LoadingView />
    </ScreenView>
  );
}
