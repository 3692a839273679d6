import { useSyncExternalStore } from 'react';
import { appState } from '../platform/appState';
import { permissions } from '../platform/permissions';

/**
 * Whether the browser is asking for the location, or may still have to. Until the user has answered, no screen may say
 * that drives are recorded: if the user overlooks the question, their drives are lost.
 */
export const useLocationAwaited = (): boolean => useSyncExternalStore(watch, () => permissions().isLocationAwaited());

const watch = (onChange: () => void) => appState().addListener(onChange);
