import { beforeEach, expect, it, vi } from 'vitest';
import { fileSystem } from './fileSystem';
import { LOG_LEVEL_OFF, LOG_LEVEL_VERBOSE } from './locationSdk.types';
import { createLocationSdkLog } from './locationSdkLog';
import { mail } from './mail';
import { replaceService } from './service';
import { type FakeClock, installFakeClock } from './testing/fakeClock';

let time: FakeClock;
beforeEach(() => {
  time = installFakeClock('2024-03-05T23:59:59.500Z');
});

it('keeps log lines for the configured number of days', async () => {
  const log = createLocationSdkLog();
  log.configure({ logLevel: LOG_LEVEL_VERBOSE, logMaxDays: 2 });
  log.debug('first');
  log.error('second');
  await time.advance(1000);
  log.info('third');
  expect(await log.getLog()).toBe(
    '2024-03-05T23:59:59.500Z DEBUG first\n2024-03-05T23:59:59.500Z ERROR second\n2024-03-06T00:00:00.500Z INFO third\n',
  );

  await time.advance(2 * 24 * 60 * 60 * 1000);
  log.info('fourth');
  expect(await log.getLog()).toBe('2024-03-06T00:00:00.500Z INFO third\n2024-03-08T00:00:00.500Z INFO fourth\n');
});

it('writes no lines while logging is switched off', async () => {
  const log = createLocationSdkLog();
  log.warn('kept');
  log.configure({ logLevel: LOG_LEVEL_OFF });
  log.warn('dropped');
  expect(await log.getLog()).toMatch(/^\S+ WARN kept\n$/);
  await log.destroyLog();
  expect(await log.getLog()).toBe('');
});

it('still writes new lines after a write has failed', async () => {
  const log = createLocationSdkLog();
  const undo = replaceService(fileSystem, {
    async appendText() {
      undo();
      log.info('kept');
      throw new Error('full');
    },
  });
  log.info('lost');
  expect(await log.getLog()).toMatch(/^\S+ INFO kept\n$/);
});

it('opens an email that contains the log', async () => {
  const compose = vi.fn();
  replaceService(mail, { compose });
  const log = createLocationSdkLog();
  log.info('line');
  await log.emailLog('ada@example.org');
  expect(compose).toHaveBeenCalledWith(
    expect.objectContaining({ to: 'ada@example.org', text: expect.stringMatching(/^\S+ INFO line\n$/) }),
  );
});
