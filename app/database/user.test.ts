import { expect, it } from 'vitest';
import { getConfig } from '../foundation/config';
import { isEmailOfInternalUser } from './user';

it.each([
  ['ada@jorvela.example', true],
  [' ada@jorvela.example', true],
  ['ada@Jorvela.example', false],
  ['ada@notjorvela.example', false],
  ['demo@jorvela.example', false],
  [' demo@jorvela.example', false],
  ['friend@elsewhere.example', true],
  ['friend@elsewhere.example ', false],
])('the address "%s" belongs to an internal user: %s', (email, isInternal) => {
  Object.assign(getConfig(), {
    INTERNAL_USER_EMAIL_DOMAIN: 'jorvela.example',
    INTERNAL_USER_EMAIL_ALLOW_LIST: ['friend@elsewhere.example'],
    INTERNAL_USER_EMAIL_EXCLUSIONS: ['demo@jorvela.example'],
  });
  expect(isEmailOfInternalUser(email)).toBe(isInternal);
});
