import type { ModuleTable } from './modules';

const nothing = () => {};

/** What packages with views of their own need beside them. */
export const viewModules: ModuleTable = {
  /** Follows react-native-safe-area-context: SafeAreaContextModule.kt, RNCSafeAreaContext.mm. */
  RNCSafeAreaContext: (app) => ({
    getConstants: () => ({ initialWindowMetrics: app.isOpen ? app.phone.getWindowMetrics() : null }),
  }),
  /** Follows react-native-gesture-handler: RNGestureHandlerModule.kt. Gestures are never recognised. */
  RNGestureHandlerModule: () => ({
    createGestureHandler: nothing,
    attachGestureHandler: nothing,
    updateGestureHandler: nothing,
    dropGestureHandler: nothing,
    flushOperations: nothing,
    install: () => true,
    handleSetJSResponder: nothing,
    handleClearJSResponder: nothing,
  }),
  /** Follows react-native-screens: ScreensModule.kt. */
  RNSModule: () => ({}),
  /** Follows react-native-webview: RNCWebViewModuleImpl.java. */
  RNCWebViewModule: () => ({ isFileUploadSupported: async () => true, shouldStartLoadWithLockIdentifier: nothing }),
  /** Follows react-native-maps: MapModule.java. */
  RNMapsAirModule: () => ({}),
};
