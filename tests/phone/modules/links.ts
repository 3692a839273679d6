import type { ModuleTable } from './modules';

const create = () => ({
  getInitialURL: async () => null,
  addListener: () => {},
  removeListeners: () => {},
});

/** Follows modules/intent/IntentModule.kt and Libraries/LinkingIOS/RCTLinkingManager.mm. */
export const links: ModuleTable = {
  IntentAndroid: (app) => (app.phone.os === 'android' ? create() : undefined),
  LinkingManager: (app) => (app.phone.os === 'ios' ? create() : undefined),
};
