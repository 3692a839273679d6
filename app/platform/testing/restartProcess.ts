import { closeDatabases } from '../../database/openDatabases';
import { resetProcessState } from '../processState';
import { holdReplacements } from '../service';
import type { FakeClock } from './fakeClock';

/**
 * Kills the app's process, at whatever it was doing, and leaves a new one on the same phone: what is stored stays, and
 * all else is forgotten. The test then starts the app's services as the app does.
 */
export async function restartProcess(time: FakeClock): Promise<void> {
  // What was handed to the phone before is done.
  await time.advance(0);
  const putBack = holdReplacements();
  closeDatabases();
  time.clear();
  resetProcessState();
  putBack();
}
