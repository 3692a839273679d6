import type { App } from '../app';
import type { ModuleTable } from './modules';

interface Intent {
  data?: string;
  type?: string;
}

/** What other apps do for this one, until the person comes back from them. */
export const otherApps: ModuleTable = {
  /** Follows expo-intent-launcher: IntentLauncherModule.kt. */
  ExpoIntentLauncher: (app) => ({
    async startActivity(action: string, { data = '' }: Intent) {
      await visit(app, `${action} ${data}`);
      return { resultCode: 0 };
    },
  }),
  /** Follows expo-sharing: SharingModule.kt and .swift. */
  ExpoSharing: (app) => ({ shareAsync: (url: string) => visit(app, `share ${url}`) }),
};

/** On Android the app is no longer in front meanwhile; on an iPhone the sheet lies within it. */
async function visit(app: App, text: string): Promise<void> {
  const isElsewhere = app.phone.os === 'android';
  await new Promise<void>((resolve) => {
    app.phone.dialogs.push({ text, buttons: { Back: resolve } });
    if (isElsewhere) {
      app.setOpen(false);
    }
  });
  if (isElsewhere) {
    app.setOpen(true);
  }
}
