import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';

export interface Fault {
  /** Concerns every request whose path begins so, or with `exact` is just this. */
  path: string;
  exact?: boolean;
  delayMillis?: number;
  /** Answers with this status instead of doing the work. */
  status?: number;
  /** The body that goes with `status`. */
  body?: string;
  /** Cuts the connection without an answer. */
  refuse?: boolean;
  /** Counts the requests that met it. */
  met?: number;
}

/**
 * Lets a test make the server slow, failing or unreachable. The list belongs to the test that started the server and
 * changes it as it goes; nothing that comes over the network can.
 */
export function simulateFaults(server: FastifyInstance, faults: readonly Fault[]): void {
  server.addHook('onRequest', async (request, reply) => {
    const fault = faults.find(({ path, exact }) => (exact ? request.url === path : request.url.startsWith(path)));
    if (fault) {
      fault.met = (fault.met ?? 0) + 1;
    }
    if (fault?.delayMillis) {
      await wait(fault.delayMillis);
    }
    if (fault?.refuse) {
      reply.hijack();
      request.raw.socket.destroy();
    } else if (fault?.status) {
      return reply.code(fault.status).send(fault.body ?? '');
    }
  });
}
