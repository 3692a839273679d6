import { useSelector } from 'react-redux';
import { getBaseUrl } from '../../requests/httpClient';
import type { StoreState } from '../../store/rootReducer';

/** Of the active server, also while the phone's files cannot be read. */
export const useBaseUrl = (): string => getBaseUrl(useSelector(({ config }: StoreState) => config.activeServerIndex));
