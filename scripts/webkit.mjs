import { existsSync } from 'node:fs';
import { findOnPath } from './run.mjs';

/** The small browser that comes with Debian's WebKit, unless something that the journeys need is missing. */
export function findWebKit() {
  const hasTools = ['Xvfb', 'localedef'].every((name) => findOnPath([name]));
  return hasTools
    ? ['x86_64', 'aarch64'].map((type) => `/usr/lib/${type}-linux-gnu/webkit2gtk-4.1/MiniBrowser`).find(existsSync)
    : undefined;
}
