import { useDispatch } from 'react-redux';
import { ActionTypes } from '../store/actionTypes';
import { LoadingView } from '../ui/Loader';
import { ScreenView } from '../ui/ScreenView';
import { useRunOnce } from '../ui/useRunOnce';

/** Stands until the logout leads to the welcome screen, or whoever has to log in anew to the login. */
export function LogoutScreenContainer({ route }: { route: { params?: { email?: string } } }) {
  const dispatch = useDispatch();
  useRunOnce(() => dispatch({ type: ActionTypes.DO_LOGOUT, email: route.params?.email }));
  return (
    <ScreenView type="secondary" fullscreen scrollable={false} centerChildren>
      <LoadingView />
    </ScreenView>
  );
}
