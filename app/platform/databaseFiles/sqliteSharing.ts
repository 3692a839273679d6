import { clock } from '../clock';
import { isPageHidden } from '../simulation/pageVisibility';
import { turns } from '../turns';
import type { SqliteLock } from './sqliteLock';
import type { SqliteSaver } from './sqliteSaver';

/** What is under way when somebody leaves the page may end later. */
const CHECK_MILLIS = 5000;

/**
 * Lets other tabs have the files while somebody has left this one, and `isFree` says that nobody needs them here. They go at
 * once, as phones soon put a page to sleep that nobody looks at. Who comes back goes on, unless another tab has had them.
 */
export function shareFiles(lock: SqliteLock, saver: SqliteSaver, isFree: () => boolean): void {
  const isLeft = () => isPageHidden() || !document.hasFocus();
  let isShared = false;
  let timer: number | undefined;
  let turn = Promise.resolve();

  const share = () => {
    if (!isShared && isLeft() && isFree() && saver.saveNow()) {
      isShared = true;
      lock.giveBack();
    }
  };
  const adapt = async () => {
    if (isShared && !(isLeft() && isFree())) {
      isShared = false;
      // Out of date, it would only keep others waiting. While it waits itself, another may begin.
      if (await saver.checkOwner()) {
        await lock.take();
        if (!(await saver.checkOwner())) {
          lock.giveBack();
        }
      }
    } else if (!isShared && isLeft() && isFree()) {
      // What the app writes because somebody leaves is saved, too.
      await new Promise<void>((resolve) => turns().next(resolve));
      await saver.saveAll();
      share();
    }
  };
  const follow = () => {
    clock().clearTimeout(timer ?? 0);
    timer = isLeft() ? clock().setTimeout(follow, CHECK_MILLIS) : undefined;
    // What can't be saved stays here.
    turn = turn.then(adapt).catch(() => {});
  };
  // A page that sleeps hears of no save that has ended, and would keep its lock.
  document.addEventListener('freeze', share);
  document.addEventListener('visibilitychange', follow);
  window.addEventListener('blur', follow);
  window.addEventListener('focus', follow);
  follow();
}
