import { useSelector } from 'react-redux';
import { getBaseUrl } from '../../requests/httpClient';
import type { StoreState } from '../../store/rootReducer';

/** Returns the address of the active server. Takes it from the store, because stored settings may be unreadable. */
export const useBaseUrl = (): string => getBaseUrl(useSelector(({ config }: StoreState) => config.activeServerIndex));
