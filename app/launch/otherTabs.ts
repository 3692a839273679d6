import { UserState } from '../database/userState';
import { t } from '../localization/translations';
import { openExternalLink } from '../navigation/externalLinks';
import { alerts } from '../platform/alerts';
import { sqlite } from '../platform/sqlite';
import { appInitialization } from './appInitialization';
import type { ApplicationStore } from './applicationStore';

/**
 * Whoever leaves this tab before they are signed in can go on in another one, such as that of the link from their e-mail.
 * Here the app begins anew only when it is asked to, or two windows would take the log from each other for ever.
 */
export async function shareWithOtherTabs({ getState }: ApplicationStore): Promise<void> {
  sqlite().onProblem(({ kind }) => {
    if (kind === 'takenOver') {
      const goOn = { text: t('storage.taken_over.button'), onPress: () => openExternalLink('/') };
      alerts().show(t('storage.taken_over.title'), undefined, [goOn]);
    }
  });
  await appInitialization();
  sqlite().shareWhile?.(() => {
    const { isFetching, signupInProgress } = getState().auth;
    return !isFetching && !signupInProgress && !UserState.get().userId;
  });
}
