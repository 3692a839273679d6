// @vitest-environment jsdom
import { expect, it } from 'vitest';
import { isSystemPageOpen } from './permissionDialogs';
import { simulatedPhone } from './simulatedPhone';

it('tells the app that it left for a question of the system, and came back when the answer counts', async () => {
  // The simulated document opens no dialogs of its own.
  HTMLDialogElement.prototype.showModal = () => {};
  HTMLDialogElement.prototype.close = function close() {
    this.dispatchEvent(new Event('close'));
  };
  const { check, request } = simulatedPhone().permissions;
  const heard: Promise<[isAway: boolean, status: string]>[] = [];
  document.addEventListener('visibilitychange', () => {
    const isAway = isSystemPageOpen();
    heard.push(check('motion').then((status) => [isAway, status]));
  });
  const asked = request('motion');
  await expect.poll(() => document.querySelector('dialog button')).not.toBeNull();
  document.querySelector<HTMLButtonElement>('dialog button')?.click();
  expect(await asked).toBe('granted');
  expect(await Promise.all(heard)).toEqual([
    [true, 'denied'],
    [false, 'granted'],
  ]);
});
