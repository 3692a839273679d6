import { expect, it } from 'vitest';
import { resetProcessState } from './processState';
import { defineService, replaceService } from './service';

it('uses the newest replacement of each member', () => {
  const greeter = defineService<{ greet(): string; name(): string }>(() => ({
    greet: () => 'hello',
    name: () => 'Ada',
  }));
  const answers = () => [greeter().greet(), greeter().name()];
  const undoFirst = replaceService(greeter, { greet: () => 'hi', name: () => 'Cy' });
  const undoSecond = replaceService(greeter, { name: () => 'Bo' });
  expect(answers()).toEqual(['hi', 'Bo']);
  undoFirst();
  expect(answers()).toEqual(['hello', 'Bo']);
  undoSecond();
  expect(answers()).toEqual(['hello', 'Ada']);
  replaceService(greeter, { greet: () => 'hey' });
  resetProcessState();
  expect(answers()).toEqual(['hello', 'Ada']);
});

it('replaces a service that cannot be created on this platform', () => {
  const phoneOnly = defineService<{ ring(): string }>(() => {
    throw new Error('no phone');
  });
  replaceService(phoneOnly, { ring: () => 'ring' });
  expect(phoneOnly().ring()).toBe('ring');
});
