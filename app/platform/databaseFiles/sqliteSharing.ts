import { clock } from '../clock';
import { isPageHidden } from '../simulation/pageVisibility';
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
      await saver.saveAll();
      isShared = isLeft() && isFree();
      if (isShared) {
        lock.giveBack();
      }
    }
  };
  const follow = () => {
    clock().clearTimeout(timer ?? 0);
    timer = isLeft() ? clock().setTimeout(follow, CHECK_MILLIS) : undefined;
    // What can't be saved stays here.
    turn = turn.then(adapt).catch(() => {});
  };
  document.addEventListener('visibilitychange', follow);
  window.addEventListener('blur', follow);
  window.addEventListener('focus', follow);
  follow();
}
