import { expect, it } from 'vitest';
import { defineService, replaceService, restoreServices } from './service';

it('layers replacements and takes them off again', () => {
  const greeter = defineService<{ greet(): string; name(): string }>(() => ({
    greet: () => 'hello',
    name: () => 'Ada',
  }));
  replaceService(greeter, { greet: () => 'hi' });
  const undo = replaceService(greeter, { name: () => 'Bo' });
  expect([greeter().greet(), greeter().name()]).toEqual(['hi', 'Bo']);
  undo();
  expect([greeter().greet(), greeter().name()]).toEqual(['hi', 'Ada']);
  restoreServices();
  expect(greeter().greet()).toBe('hello');
});

it('replaces a service that cannot start here', () => {
  const phoneOnly = defineService<{ ring(): string }>(() => {
    throw new Error('no phone');
  });
  replaceService(phoneOnly, { ring: () => 'ring' });
  expect(phoneOnly().ring()).toBe('ring');
});
