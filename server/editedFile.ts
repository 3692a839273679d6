import { existsSync, readFileSync } from 'node:fs';

/** Gives what is right in a file, and reports what isn't. */
export type FileCheck<T> = (json: unknown, report: (problem: string) => void) => T | undefined;

/**
 * A JSON file of the data folder that people edit while the server runs. Where it is wrong, the log says so, and what it said
 * before goes on counting; at a start, what is right in it counts.
 */
export class EditedFile<T> {
  private text: string | undefined;
  private content: T | undefined;

  constructor(
    private readonly path: string,
    private readonly check: FileCheck<T>,
  ) {
    this.read();
  }

  /** What counts now; nothing without the file. */
  read(): T | undefined {
    // Some editors put a mark before the text.
    const text = existsSync(this.path) ? readFileSync(this.path, 'utf8').replace(/^\uFEFF/, '') : undefined;
    if (text !== this.text) {
      this.text = text;
      this.content = text === undefined ? undefined : this.take(text);
    }
    return this.content;
  }

  private take(text: string): T | undefined {
    const problems: string[] = [];
    let content: T | undefined;
    try {
      content = this.check(JSON.parse(text), (problem) => problems.push(problem));
    } catch (error) {
      problems.push(describeSyntaxError(error as Error, text));
    }
    if (problems.length === 0) {
      return content;
    }
    console.error(`There is a mistake in ${this.path}: ${problems.join(', ')}`);
    return this.content ?? content;
  }
}

/** With the line, which people see in their editor. */
function describeSyntaxError({ message }: Error, text: string): string {
  const position = /at position (\d+)/.exec(message)?.[1];
  return position ? `${message}, in line ${text.slice(0, Number(position)).split('\n').length}` : message;
}
