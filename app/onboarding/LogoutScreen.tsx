import { useDispatch } from 'react-redux';
import { ActionTypes } from '../store/actionTypes';
import { LoadingView } from '../ui/Loader';
import { ScreenView } from '../ui/ScreenView';
import { useRunOnce } from '../ui/useRunOnce';

/** Stands until the logout leads to the welcome screen. */
export function LogoutScreenContainer() {
  const dispatch = useDispatch();
  useRunOnce(() => dispatch({ type: ActionTypes.DO_LOGOUT }));
  return (
    <ScreenView type="secondary" fullscreen scrollable={false} centerChildren>
      <LoadingView />
    </ScreenView>
  );
}
