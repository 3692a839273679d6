// It sets up the runtime. All other modules run when something of them is first used.
import 'expo';
import { Base64 } from './app/foundation/base64';
import { getAppLanguage } from './app/localization/languages';
import { startWithLanguage } from './app/localization/languageTables';
import { registerRoot } from './app/platform/rootComponent';
import { runtime } from './app/platform/runtime';
import { sqlite } from './app/platform/sqlite';
import { startBackgroundWork } from './app/shell/backgroundWork';

// Not every runtime brings a Base64 decoder, and libraries expect one.
globalThis.atob = Base64.atob;

// A browser compiles SQLite and reads the log while the first screens are made ready. Whoever needs the log hears of a
// failure.
sqlite()
  .initialize()
  .catch(() => {});

// Many modules read texts while they load, so none of them may run before the texts are there.
startWithLanguage(getAppLanguage(runtime().getLanguageTag()), () => {
  startBackgroundWork();
  // Without being drawn the app has neither screens nor a store.
  registerRoot(() => require('./app/shell/App').App);
});
