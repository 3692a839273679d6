import type { ModuleTable } from './modules';

type Listener = (state: string) => void;

/** Follows react-native-bluetooth-state-manager: BluetoothStateManager.kt and .swift, through react-native-nitro-modules. */
export const bluetoothState: ModuleTable = {
  NitroModules: ({ engine, phone: { os } }) => ({
    install() {
      engine.global.NitroModulesProxy = engine.toApp({ createHybridObject: () => createManager(os === 'android') });
    },
  }),
};

/** iOS finds out only when it is first asked, and tells the listeners. */
function createManager(isKnown: boolean) {
  const listeners = new Map<string, Listener>();
  let state = isKnown ? 'PoweredOn' : 'Unknown';
  const findOut = () =>
    setImmediate(() => {
      if (state === 'Unknown') {
        state = 'PoweredOn';
        for (const listener of listeners.values()) {
          listener(state);
        }
      }
    });
  return {
    async getState() {
      findOut();
      return state;
    },
    addListener(listener: Listener) {
      const id = String(listeners.size + 1);
      listeners.set(id, listener);
      findOut();
      return id;
    },
    removeListener: (id: string) => void listeners.delete(id),
  };
}
