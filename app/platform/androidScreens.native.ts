import { type IntentLauncherParams, startActivityAsync } from 'expo-intent-launcher';

/**
 * Opens it beside the app. Within the app, a screen that is swiped away together with it would never answer, and the
 * package opens no other one until then.
 */
const FLAG_ACTIVITY_NEW_TASK = 0x1000_0000;

/** Shows a screen of Android or of another app. Rejects where no app has it. */
export async function showAndroidScreen(action: string, options: IntentLauncherParams = {}): Promise<void> {
  await startActivityAsync(action, { ...options, flags: (options.flags ?? 0) | FLAG_ACTIVITY_NEW_TASK });
}
