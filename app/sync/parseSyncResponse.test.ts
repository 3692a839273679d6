import { expect, it } from 'vitest';
import { parseSyncResponse } from './parseSyncResponse';

const resource = (id: number) => ({
  id: `${id}`,
  type: 'trip',
  attributes: { comment: `"]}\\," ${'x'.repeat(50)}\\`, route: [{ lat: 1.5 }, []], distance: -1e3 },
});

it.each([
  ['first', { data: Array.from({ length: 8000 }, (_, id) => resource(id)), syncId: 'a' }],
  ['last', { errors: ['"data":[1]'], syncId: 'a,b', data: Array.from({ length: 8000 }, (_, id) => resource(id)) }],
  ['missing', { errors: ['x'.repeat(600_000)] }],
  ['empty', { errors: ['x'.repeat(600_000)], data: [] }],
])('reads a long answer in steps as it would at once, with its records %s', async (_, answer) => {
  let pauses = 0;
  const pause = async () => void pauses++;
  expect(await parseSyncResponse(JSON.stringify(answer), pause)).toEqual(answer);
  expect(await parseSyncResponse(JSON.stringify(answer, null, 2), pause)).toEqual(answer);
  expect(pauses > 3).toBe('data' in answer && answer.data.length > 0);
});

it('refuses an answer that was cut', async () => {
  const text = JSON.stringify({ data: Array.from({ length: 8000 }, (_, id) => resource(id)) });
  await expect(parseSyncResponse(text.slice(0, -50), async () => {})).rejects.toThrow(SyntaxError);
});
