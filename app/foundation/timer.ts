import { clearBackgroundTimeout, setBackgroundTimeout } from './backgroundTimeouts';
import { now } from './clock';
import { addMilliseconds, millisUntil } from './dates';
import { EventEmitter } from './eventEmitter';
import { log } from './log';

const armedTimers = new Set<Timer>();

/** One named background timeout, heard through "timeUp". It ends with the process: callers persist the due date. */
export class Timer extends EventEmitter<{ timeUp: undefined }> {
  private timeoutId: number | undefined;
  private timeoutDate: Date | undefined;

  constructor(readonly timeoutKey: string) {
    super(['timeUp']);
  }

  /** Replaces the armed timeout; a past or invalid date leaves it as it is. */
  setTimeout(date: Date): void {
    log('TimedEvents # setTimeout', date);
    const millis = millisUntil(date);
    if (millis >= 0) {
      this.arm(millis, date);
    } else {
      log('TimedEvents # setTimeout called with invalid date: ', date);
    }
  }

  /** Replaces the armed timeout; a negative value leaves it as it is. */
  setTimeoutIn(millis: number): void {
    log('TimedEvents # setTimeoutIn', millis);
    if (millis >= 0) {
      this.arm(millis, addMilliseconds(now(), millis));
    } else {
      log('TimedEvents # setTimeoutIn called with invalid timeoutValue: ', millis);
    }
  }

  setTimeoutIfNotSet(date: Date): void {
    if (!this.isTimeoutScheduled()) {
      this.setTimeout(date);
    }
  }

  setTimeoutIfNotSetIn(millis: number): void {
    this.setTimeoutIfNotSet(addMilliseconds(now(), millis));
  }

  cancel(): void {
    if (this.timeoutId !== undefined) {
      clearBackgroundTimeout(this.timeoutId);
      this.disarm();
    }
  }

  /** When the latest timeout falls or fell due, also after it fired or was cancelled. */
  getTimeoutDate(): Date | undefined {
    return this.timeoutDate;
  }

  isTimeoutScheduled(): boolean {
    return this.timeoutId !== undefined;
  }

  private arm(millis: number, date: Date): void {
    this.cancel();
    this.timeoutDate = date;
    this.timeoutId = setBackgroundTimeout(() => {
      // First, so that a listener can arm the timer again.
      this.disarm();
      this.notifyListeners('timeUp');
    }, millis);
    armedTimers.add(this);
  }

  private disarm(): void {
    this.timeoutId = undefined;
    armedTimers.delete(this);
  }
}

/**
 * For the logout: no timer of this user fires for the next one. Timeouts behind `delay` and the time limits of
 * promises run on, since somebody awaits them.
 */
export function clearAllTimeouts(): void {
  for (const timer of armedTimers) {
    timer.cancel();
  }
}
