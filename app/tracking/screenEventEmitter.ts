import { EventEmitter } from '../foundation/eventEmitter';
import { notify } from '../foundation/logUtil';

/** Reports a recording to the screens. An error in a screen must not keep a trip from starting or ending. */
export class ScreenEventEmitter<Events extends object> extends EventEmitter<Events> {
  override notifyListeners<Name extends keyof Events>(
    name: Name,
    ...payload: Events[Name] extends undefined ? [] : [payload: Events[Name]]
  ): void {
    try {
      super.notifyListeners(name, ...payload);
    } catch (error) {
      notify(error);
    }
  }
}
