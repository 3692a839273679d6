import { appState } from '../platform/appState';
import type { AppStateText } from '../platform/appState.types';

export const AppStateName = {
  ACTIVE: 'active',
  BACKGROUND: 'background',
  INACTIVE: 'inactive',
  UNKNOWN: 'unknown',
  CREATED: 'created',
  STARTED: 'started',
  STOPPED: 'stopped',
  TERMINATED: 'terminated',
} as const;

export const currentAppState = (): AppStateText => appState().getState();
