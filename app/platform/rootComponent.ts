import { registerRootComponent } from 'expo';
import { type ComponentType, createElement } from 'react';

/** `getComponent` runs when the app is first drawn, which never happens in a process that works in the background. */
export function registerRoot(getComponent: () => ComponentType): void {
  registerRootComponent(() => createElement(getComponent()));
}
