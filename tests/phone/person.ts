import type { Phone } from './phone';
import { Screen } from './screen';
import type { ViewNode } from './views';

const TOUCH_MILLIS = 100;
const PATIENCE_MILLIS = 30_000;

type Text = string | RegExp;

/** What somebody does with a phone. Waiting moves the phone's clock, and takes no time. */
export class Person {
  constructor(private readonly phone: Phone) {}

  async openApp(): Promise<void> {
    this.phone.wakeApp().setOpen(true);
    await this.phone.app?.engine.rest();
  }

  async see(text: Text): Promise<void> {
    await this.waitFor(`"${text}"`, () => this.getScreen()?.find(text));
  }

  /** A button of the app. */
  async press(text: Text): Promise<void> {
    this.touch(await this.waitFor(`a button "${text}"`, () => this.getScreen()?.findButton(text)));
    await this.pass(TOUCH_MILLIS);
  }

  /** A question of the system, or of the app in the system's dialog. */
  async answer(question: Text, button: string): Promise<void> {
    const press = await this.waitFor(`a dialog "${question}" with "${button}"`, () => {
      const dialog = this.phone.dialogs.at(-1);
      return dialog?.text.search(question) === -1 ? undefined : dialog?.buttons[button];
    });
    this.phone.dialogs.pop();
    press();
    await this.phone.app?.engine.rest();
  }

  async fill(label: Text, text: string): Promise<void> {
    const field = await this.waitFor(`a field "${label}"`, () => this.getScreen()?.findField(label));
    this.phone.app?.views.emit(field, 'topFocus');
    this.phone.app?.views.emit(field, 'topChange', { text, eventCount: 1 });
    await this.phone.app?.engine.rest();
  }

  async pass(millis: number): Promise<void> {
    const { clock } = this.phone;
    const end = clock.now() + millis;
    do {
      await this.phone.app?.engine.rest();
    } while (clock.moveOn(end));
  }

  /** Nothing while a dialog covers it, or the app is not in front. */
  private getScreen(): Screen | undefined {
    const { app, dialogs } = this.phone;
    return app?.isOpen && dialogs.length === 0 ? new Screen(app.views) : undefined;
  }

  private async waitFor<T>(what: string, find: () => T | undefined): Promise<T> {
    const { app, clock } = this.phone;
    const end = clock.now() + PATIENCE_MILLIS;
    for (;;) {
      await app?.engine.rest();
      const found = find();
      if (found !== undefined) {
        return found;
      }
      if (clock.now() >= end) {
        throw new Error([`Never came: ${what}. There is:`, ...this.describe()].join('\n'));
      }
      clock.moveOn(end);
    }
  }

  private describe(): string[] {
    const { dialogs, errors } = this.phone;
    return [...dialogs.map(({ text }) => text), ...(this.getScreen()?.getTexts() ?? []), ...errors];
  }

  private touch(node: ViewNode): void {
    const { app, clock } = this.phone;
    const emit = (type: string, isTouching: boolean) => {
      const place = { identifier: 0, target: node.tag, pageX: 5, pageY: 5, locationX: 5, locationY: 5 };
      const touch = { ...place, timestamp: clock.now() };
      app?.views.emit(node, type, { ...touch, touches: isTouching ? [touch] : [], changedTouches: [touch] });
    };
    emit('topTouchStart', true);
    clock.setTimeout(() => emit('topTouchEnd', false), TOUCH_MILLIS);
  }
}
