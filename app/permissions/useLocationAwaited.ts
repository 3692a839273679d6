import { useSyncExternalStore } from 'react';
import { appState } from '../platform/appState';
import { permissions } from '../platform/permissions';

/**
 * Whether a browser may still ask for the location, or is asking. No screen may say then that drives are recorded: whoever
 * overlooks the question would lose theirs.
 */
export const useLocationAwaited = (): boolean => useSyncExternalStore(watch, () => permissions().isLocationAwaited());

const watch = (onChange: () => void) => appState().addListener(onChange);
