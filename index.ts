import { registerRootComponent } from 'expo';
import { Base64 } from './app/foundation/base64';
import { App } from './app/shell/App';
import { startBackgroundWork } from './app/shell/backgroundWork';

// Not every runtime brings a Base64 decoder, and libraries expect one.
globalThis.atob = Base64.atob;

startBackgroundWork();
registerRootComponent(App);
