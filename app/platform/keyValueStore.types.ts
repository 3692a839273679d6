/**
 * The phone's own store of small texts, asynchronous and slow. App code reads and writes through `keyValueStorage`,
 * which keeps everything in memory; only one-shot data migrations come here directly.
 */
export interface KeyValueStore {
  /** Everything that is stored; empty where the browser blocks storage. */
  getAll(): Promise<Map<string, string>>;
  get(key: string): Promise<string | undefined>;
  /** Rejects when the store is full or blocked; other keys keep their values. */
  set(key: string, value: string): Promise<void>;
  remove(...keys: string[]): Promise<void>;
}
