import { t } from '../../localization/translations';
import { alerts } from '../../platform/alerts';

/**
 * For requests of steps that nobody needs to get into the app. While one fails, the person chooses between another try
 * and going on without it. Gives whether it succeeded.
 */
export async function tryUntilSkipped(request: () => Promise<boolean>): Promise<boolean> {
  while (!(await request())) {
    if (!(await askForAnotherTry())) {
      return false;
    }
  }
  return true;
}

function askForAnotherTry(): Promise<boolean> {
  return new Promise((resolve) => {
    alerts().show(t('setup.network_response_timeout_alert_headline'), t('setup.network_response_timeout_alert_body'), [
      { text: t('buttons.retry'), onPress: () => resolve(true) },
      { text: t('buttons.skip'), onPress: () => resolve(false) },
    ]);
  });
}
