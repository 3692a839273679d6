import { expect, it } from 'vitest';
import { summarizeError } from './errorSummary';

const SCRIPT = 'index-702047aad8aca77a4b8073663a1d8f84.js';
const URL = `https://log.example/_expo/static/js/web/${SCRIPT}`;
const MESSAGE = `No road at Vasagatan 1
    at Vasagatan 1 (57.7012:11.9745)
Vasagatan@1:57:11`;

it.each([
  [
    'Chrome',
    `TypeError: ${MESSAGE}
    at JSON.parse (<anonymous>)
    at e.drawTrip (${URL}:12:345)
    at async Object.load [as Vasagatan] (${URL}:3:4)
    at ${URL}:5:6`,
    [`e.drawTrip (${SCRIPT}:12:345)`, `Object.load (${SCRIPT}:3:4)`, ` (${SCRIPT}:5:6)`],
  ],
  ['Safari', `drawTrip@${URL}:12:345\n[native code]\n@${URL}:5:6`, [`drawTrip (${SCRIPT}:12:345)`, ` (${SCRIPT}:5:6)`]],
  [
    'a phone app',
    `TypeError: ${MESSAGE}
    at drawTrip (address at index.android.bundle:1:2345678)
    at apply (native)
    at anonymous (address at /private/var/containers/Bundle/Application/0B1C2D3E/Jorvela.app/main.jsbundle:1:99)`,
    ['drawTrip (index.android.bundle:1:2345678)', 'anonymous (main.jsbundle:1:99)'],
  ],
])('describes an error in %s without what its message and its name quote', (_, stack, frames) => {
  const error = Object.assign(new TypeError(MESSAGE), { name: 'Vasagatan 1', stack });
  expect(summarizeError(error)).toBe(['TypeError', ...frames].join('\n    at '));
});
