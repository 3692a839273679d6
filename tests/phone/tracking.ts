import type { App } from './app';

/**
 * How the native tracking module reaches the app: on Android as a background task, on iOS as events that wait until the
 * app listens.
 */
export class Tracking {
  private isSubscribing = false;
  private waiting: (() => void)[] = [];

  constructor(private readonly app: App) {}

  setSubscribing(isSubscribing: boolean): void {
    this.isSubscribing = isSubscribing;
    for (const tell of isSubscribing ? this.waiting.splice(0) : []) {
      this.app.engine.schedule(tell);
    }
  }

  tell(name: string, data?: unknown): void {
    if (this.app.phone.os === 'android') {
      const text = data === undefined ? undefined : JSON.stringify(data);
      this.app.startTask('HeadlessMessageTask', { native_tracking_module_event: name, data: text });
      return;
    }
    this.waiting.push(() => this.app.emit(name, { data }));
    this.setSubscribing(this.isSubscribing);
  }
}
