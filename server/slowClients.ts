import type { FastifyInstance, FastifyRequest } from 'fastify';

/** Within the time that a client may be silent. A phone at the edge of its network sends ten times as much. */
const MIN_BYTES = 64 * 1024;
/** So many times at most: few large bodies are taken in at once, and others wait for their turn. */
const MAX_PERIODS = 30;

/** Cuts off who sends a body byte by byte, just often enough to count as not silent, and so holds a connection. */
export function cutSlowBodies(server: FastifyInstance, periodMillis: number): void {
  server.addHook('onRequest', async ({ method, raw, headers }) => {
    if (method === 'GET' || method === 'HEAD') {
      return;
    }
    const { socket } = raw;
    const minBytes = Math.max(MIN_BYTES, Number(headers['content-length'] ?? 0) / MAX_PERIODS);
    let bytesBefore = socket.bytesRead;
    const timer = setInterval(() => {
      if (raw.complete || socket.destroyed) {
        clearInterval(timer);
      } else if (raw.readableFlowing !== null && socket.bytesRead - bytesBefore < minBytes) {
        socket.destroy();
      }
      bytesBefore = socket.bytesRead;
    }, periodMillis);
    timer.unref();
    raw.once('end', () => clearInterval(timer));
  });
}

/** A client that waits for long work of the server is silent through no fault of its own. */
export async function keepWaiting<T>({ raw: { socket } }: FastifyRequest, work: Promise<T>): Promise<T> {
  const millis = socket.timeout ?? 0;
  socket.setTimeout(0);
  try {
    return await work;
  } finally {
    socket.setTimeout(millis);
  }
}
