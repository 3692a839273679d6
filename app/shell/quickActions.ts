import { quickActions } from '../platform/quickActions';

/** The menu of the app's icon on the home screen. */
export const QuickActions = {
  clear: (): void => quickActions().clearItems(),
};
