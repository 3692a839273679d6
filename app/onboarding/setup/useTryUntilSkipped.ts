import { t } from '../../localization/translations';
import { alerts } from '../../platform/alerts';
import { useIsInFront } from '../../ui/useIsInFront';

/**
 * For requests of steps that nobody needs to get into the app. While one fails, the person chooses between another try
 * and going on without it; who has gone on already is not asked. Gives whether it succeeded.
 */
export function useTryUntilSkipped(): (request: () => Promise<boolean>) => Promise<boolean> {
  const isInFront = useIsInFront();
  return async (request) => {
    while (!(await request())) {
      if (!isInFront() || !(await askForAnotherTry())) {
        return false;
      }
    }
    return true;
  };
}

function askForAnotherTry(): Promise<boolean> {
  return new Promise((resolve) => {
    alerts().show(t('setup.network_response_timeout_alert_headline'), t('setup.network_response_timeout_alert_body'), [
      { text: t('buttons.retry'), onPress: () => resolve(true) },
      { text: t('buttons.skip'), onPress: () => resolve(false) },
    ]);
  });
}
