import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import { STATE_SCHEMA_VERSION, stateSchemas } from './stateDatabase';
import { USER_SCHEMA_VERSION, userSchemas } from './userSchemas';

it.each([
  ['the user database', USER_SCHEMA_VERSION, userSchemas, 91, 'b9e708726af60735b5575be58cf0f28ae72f851c'],
  ['the state database', STATE_SCHEMA_VERSION, stateSchemas, 16, 'a1ca86b5fafbe440a069f9d47eeb04dae971ad47'],
])(
  'the version of %s was raised with the latest change to its schemas, so that existing files are converted',
  (_name, version, schemas, knownVersion, knownLayout) => {
    const layout = createHash('sha1').update(JSON.stringify(schemas)).digest('hex');
    expect([version, layout]).toEqual([knownVersion, knownLayout]);
  },
);
