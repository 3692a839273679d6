import { registerRootComponent } from 'expo';
import { createElement } from 'react';
import { Base64 } from './app/foundation/base64';
import { startBackgroundWork } from './app/shell/backgroundWork';

// Not every runtime brings a Base64 decoder, and libraries expect one.
globalThis.atob = Base64.atob;

startBackgroundWork();
// A process that works in the background never draws it, and so has neither screens nor a store.
registerRootComponent(() => createElement(require('./app/shell/App').App));
