import { useSelector } from 'react-redux';
import type { StoreState } from '../../store/rootReducer';
import { getBaseUrl } from '../../sync/httpClient';

/** Of the active server, also while the phone's files cannot be read. */
export const useBaseUrl = (): string => getBaseUrl(useSelector(({ config }: StoreState) => config.activeServerIndex));
