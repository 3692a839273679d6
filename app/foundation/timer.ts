import { processState } from '../platform/processState';
import { clearBackgroundTimeout, setBackgroundTimeout } from './backgroundTimeouts';
import { now } from './clock';
import { addMilliseconds, millisUntil } from './dates';
import { EventEmitter } from './eventEmitter';
import { log } from './log';

const memory = processState(() => ({
  timeoutIds: new Map<Timer, number>(),
  timeoutDates: new WeakMap<Timer, Date>(),
}));

/** One named background timeout, heard through "timeUp". It ends with the process: callers persist the due date. */
export class Timer extends EventEmitter<{ timeUp: undefined }> {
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
    const timeoutId = memory.timeoutIds.get(this);
    if (timeoutId !== undefined) {
      clearBackgroundTimeout(timeoutId);
      memory.timeoutIds.delete(this);
    }
  }

  /** When the latest timeout falls or fell due, also after it fired or was cancelled. */
  getTimeoutDate(): Date | undefined {
    return memory.timeoutDates.get(this);
  }

  isTimeoutScheduled(): boolean {
    return memory.timeoutIds.has(this);
  }

  private arm(millis: number, date: Date): void {
    this.cancel();
    const timeoutId = setBackgroundTimeout(() => {
      // First, so that a listener can arm the timer again.
      memory.timeoutIds.delete(this);
      this.notifyListeners('timeUp');
    }, millis);
    memory.timeoutIds.set(this, timeoutId);
    memory.timeoutDates.set(this, date);
  }
}

/**
 * For the logout: no timer of this user fires for the next one. Timeouts behind `delay` and the time limits of
 * promises run on, since somebody awaits them.
 */
export function clearAllTimeouts(): void {
  for (const timer of [...memory.timeoutIds.keys()]) {
    timer.cancel();
  }
}
