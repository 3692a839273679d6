/** What a phone goes on with after the app's process died. Each work on it runs after all that was asked for before. */
export interface MemoryAccess<Memory> {
  /** Gives what `work` gives. */
  read<Result>(work: (memory: Memory) => Result | Promise<Result>): Promise<Result>;
  /** The same, and stores what `work` changed. */
  change<Result>(work: (memory: Memory) => Result): Promise<Result>;
}

/** Neither of the two may reject. */
export function createMemory<Memory extends object>(
  load: () => Promise<Memory>,
  save: (memory: Memory) => Promise<void>,
): MemoryAccess<Memory> {
  let memory: Memory | undefined;
  let latest: Promise<unknown> = Promise.resolve();

  function read<Result>(work: (memory: Memory) => Result | Promise<Result>): Promise<Result> {
    const result = latest.then(async () => {
      memory ??= await load();
      return work(memory);
    });
    latest = result.catch(() => {});
    return result;
  }

  return {
    read,
    change: (work) =>
      read(async (current) => {
        const result = work(current);
        await save(current);
        return result;
      }),
  };
}
