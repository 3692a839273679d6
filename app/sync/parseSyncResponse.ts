import type { ServerResource } from '../database/syncRecordConverter';

/** The server's answer to a sync. */
export interface SyncResponse {
  data?: ServerResource[];
  /** Sent back with the next sync, which then brings what changed since. */
  syncId?: string;
  /** Why the server refused some of the changes. */
  errors?: string[];
  /** The server wants to know all that the phone holds. */
  syncConsistencyCheck?: { id?: unknown };
}

/** A text of this length is read in a few milliseconds. */
const CHARACTERS_PER_STEP = 500_000;

/**
 * As `JSON.parse`, but a long list `data` is read in steps, with a pause in between: the first answer for a person with
 * many trips would stop the screen for seconds.
 */
export async function parseSyncResponse(text: string, pause: () => Promise<void>): Promise<SyncResponse> {
  const list = text.length > CHARACTERS_PER_STEP ? findData(text) : undefined;
  if (list === undefined) {
    return JSON.parse(text);
  }
  const data: ServerResource[] = [];
  let start = list + 1;
  let end = list;
  do {
    end = findEnd(text, end + 1);
    if (text[end] === ']' || end - start > CHARACTERS_PER_STEP) {
      for (const resource of JSON.parse(`[${text.slice(start, end)}]`)) {
        data.push(resource);
      }
      start = end + 1;
      await pause();
    }
  } while (text[end] === ',');
  return { ...JSON.parse(`${text.slice(0, list + 1)}${text.slice(end)}`), data };
}

/** Where the list of the answer's member `data` begins. */
function findData(text: string): number | undefined {
  let position = text.indexOf('{');
  while (position >= 0 && text[position] !== '}') {
    const member = text.slice(position + 1, position + 50);
    const beginning = /^\s*"data"\s*:\s*\[/.exec(member);
    if (beginning) {
      return position + beginning[0].length;
    }
    position = findEnd(text, position + 1);
  }
  return undefined;
}

/** The comma or the closing bracket after the value that `start` lies in. */
function findEnd(text: string, start: number): number {
  let depth = 0;
  for (let position = start; position < text.length; position += 1) {
    switch (text[position]) {
      case '"':
        position = findClosingQuote(text, position);
        break;
      case '{':
      case '[':
        depth += 1;
        break;
      case '}':
      case ']':
        if (depth === 0) {
          return position;
        }
        depth -= 1;
        break;
      case ',':
        if (depth === 0) {
          return position;
        }
        break;
    }
  }
  throw new SyntaxError('The answer ends too early');
}

function findClosingQuote(text: string, opening: number): number {
  let position = opening;
  let isEscaped: boolean;
  do {
    position = text.indexOf('"', position + 1);
    if (position < 0) {
      throw new SyntaxError('The answer ends too early');
    }
    let backslashes = 0;
    while (text[position - 1 - backslashes] === '\\') {
      backslashes += 1;
    }
    isEscaped = backslashes % 2 === 1;
  } while (isEscaped);
  return position;
}
