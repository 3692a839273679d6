import { Readable } from 'node:stream';
import { setImmediate as nextTurn } from 'node:timers/promises';
import Database from 'better-sqlite3';
import { packForPhone } from '../../app/database/storedRoute';
import type { ServerDatabase } from '../database';
import { recordTypes } from './recordTypes';

interface Row {
  type: string;
  id: string;
  createdVersion: number;
  attributes: string;
  stamps: string;
  route: string | null;
  log: string | null;
}

interface Question {
  userId: string;
  /** Of the log that the phone holds; 0 for a phone that holds nothing. */
  seenVersion: number;
  /** What the phone has just sent, and need not get again. */
  received: ReadonlySet<string>;
  /** Whether the phone takes routes in the form in which it stores them. */
  storesRoutesAlike: boolean;
  /** The members of the answer beside the records. */
  others: Record<string, unknown>;
}

/** Of what is read: packing a route shortens it. */
const CHUNK_CHARACTERS = 256 * 1024;
/** Of a route of 40,000 points. Packing a longer one would keep all others waiting. */
const LONGEST_PACKED = 2_000_000;
/** Ends when the next answer may go on. */
let turn: Promise<unknown> = Promise.resolve();
const KEPT_TYPES = Object.keys(recordTypes).filter((type) => recordTypes[type]?.isKept);

/**
 * The answer to a sync, written as it is read: a log of 20,000 trips has hundreds of megabytes. A connection of its own
 * reads the log as it is now, whatever is written until the phone has all of it.
 */
export function streamAnswer(database: ServerDatabase, question: Question): Readable {
  const reader = new Database(database.name, { readonly: true });
  try {
    reader.exec('BEGIN');
    // The first reading fixes the state that a transaction sees.
    reader.prepare('SELECT 1 FROM account').get();
  } catch (error) {
    reader.close();
    throw error;
  }
  const stream = Readable.from(writeAnswer(reader, question), { objectMode: false });
  stream.once('close', () => reader.close());
  return stream;
}

/** In the order of the index: sorting a log that came in one request would take seconds before the first record. */
async function* writeAnswer(reader: ServerDatabase, question: Question): AsyncGenerator<string> {
  const { userId, seenVersion, others } = question;
  const rows = reader
    .prepare<[string, number], Row>(
      `SELECT type, id, created_version AS createdVersion, attributes, stamps, route, log FROM record
       WHERE user_id = ? AND version > ? AND type NOT IN (${KEPT_TYPES.map((type) => `'${type}'`).join()})
       ORDER BY version, type, row_id`,
    )
    .iterate(userId, seenVersion);
  let text = '{"data":[';
  let separator = '';
  let read = 0;
  for (const row of rows) {
    text += separator + writeResource(row, question);
    separator = ',';
    read += row.attributes.length + (row.route?.length ?? 0) + (row.log?.length ?? 0);
    if (read >= CHUNK_CHARACTERS) {
      yield text;
      text = '';
      read = 0;
      // To clients that read quickly, all would go out in one turn. Packing keeps the server busy for some of its own.
      turn = turn.then(() => nextTurn());
      await turn;
    }
  }
  yield `${text}],${JSON.stringify(others).slice(1)}`;
}

/** The stored texts are put together as they are; ids and types need no escaping. */
function writeResource(row: Row, { seenVersion, received, storesRoutesAlike }: Question): string {
  const { type, id, createdVersion, attributes, stamps } = row;
  let bulky = '';
  for (const name of ['route', 'log'] as const) {
    const isSent =
      row[name] !== null &&
      !received.has(`${id} ${name}`) &&
      (createdVersion > seenVersion || (JSON.parse(stamps)[name]?.[1] ?? 0) > seenVersion);
    if (isSent) {
      const text = row[name] as string;
      const isPacked = name === 'route' && storesRoutesAlike && text.length < LONGEST_PACKED;
      bulky += `,"${name}":${isPacked ? packRoute(id, text) : text}`;
    }
  }
  return `{"id":"${id}","type":"${type}","attributes":${attributes.slice(0, -1)}${bulky}}}`;
}

function packRoute(id: string, text: string): string {
  try {
    return JSON.stringify(packForPhone(id, JSON.parse(text), (bytes) => Buffer.from(bytes).toString('hex')));
  } catch {
    // The phone tells its person of a trip that can't be stored, and what is wrong with it.
    return text;
  }
}
