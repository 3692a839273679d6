import type { App } from './app';

const FRAME_MILLIS = 16;

/**
 * The timers of the JavaScript engine. Follows modules/core/JavaTimerManager.kt and React/CoreModules/RCTTiming.mm: on
 * Android they stand still while no screen is shown, unless a background task runs.
 */
export class Timers {
  runningTasks = 0;
  /** Due while they stood still. */
  private held: (() => void)[] = [];
  private readonly ids = new Map<number, number>();
  private lastId = 0;

  constructor(private readonly app: App) {
    app.onLifeChange(() => this.resume());
  }

  resume(): void {
    if (this.areRunning()) {
      for (const fire of this.held.splice(0)) {
        this.app.engine.schedule(fire);
      }
    }
  }

  /** Callbacks stay as they are: they take the arguments that came with them. */
  readonly functions = {
    setTimeout: (callback: (...values: unknown[]) => void, delay?: number, ...values: unknown[]) =>
      this.add(() => callback(...values), delay),
    clearTimeout: (id: number) => this.clear(id),
    setInterval: (callback: (...values: unknown[]) => void, delay?: number, ...values: unknown[]) =>
      this.add(() => callback(...values), delay, true),
    clearInterval: (id: number) => this.clear(id),
    requestAnimationFrame: (callback: (time: number) => void) =>
      this.add(() => callback(this.app.phone.clock.now()), FRAME_MILLIS),
    cancelAnimationFrame: (id: number) => this.clear(id),
  };

  private areRunning(): boolean {
    return this.app.isOpen || this.runningTasks > 0 || this.app.phone.os === 'ios';
  }

  private add(callback: () => void, delay = 0, repeats = false): number {
    const { clock } = this.app.phone;
    this.lastId += 1;
    const id = this.lastId;
    const wait = () => this.ids.set(id, clock.setTimeout(fire, repeats ? Math.max(delay, FRAME_MILLIS) : delay));
    const fire = () => {
      if (!this.ids.has(id)) {
        return;
      }
      if (!this.areRunning()) {
        this.held.push(fire);
        return;
      }
      if (repeats) {
        wait();
      } else {
        this.ids.delete(id);
      }
      this.app.engine.call(callback);
    };
    wait();
    return id;
  }

  private clear(id: number): void {
    this.app.phone.clock.clearTimeout(this.ids.get(id) ?? 0);
    this.ids.delete(id);
  }
}
