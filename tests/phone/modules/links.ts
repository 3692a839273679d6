import type { ModuleTable } from './modules';

const create = () => ({
  getInitialURL: async () => null,
  openURL: async () => true,
  canOpenURL: async () => true,
  openSettings: async () => true,
  addListener: () => {},
  removeListeners: () => {},
});

/** Follows modules/intent/IntentModule.kt and Libraries/LinkingIOS/RCTLinkingManager.mm. */
export const links: ModuleTable = {
  IntentAndroid: (app) => (app.phone.os === 'android' ? create() : undefined),
  LinkingManager: (app) => (app.phone.os === 'ios' ? create() : undefined),
};
