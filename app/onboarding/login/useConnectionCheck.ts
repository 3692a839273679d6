import { useSelector } from 'react-redux';
import type { StoreState } from '../../store/rootReducer';
import { showNoInternetAlert } from '../../ui/alerts';

/** False when the phone is offline, of which the person is told. */
export function useConnectionCheck(context = 'login'): () => boolean {
  const isConnected = useSelector(({ network }: StoreState) => network.isConnected);
  return () => {
    if (!isConnected) {
      showNoInternetAlert(context);
    }
    return isConnected;
  };
}
