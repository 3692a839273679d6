import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance, FastifyRequest } from 'fastify';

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
  /** Does the work, and cuts the connection before the answer. */
  loseAnswer?: boolean;
  /** Counts the requests that met it. */
  met?: number;
}

/**
 * Lets a test make the server slow, failing or unreachable. The list belongs to the test that started the server and
 * changes it as it goes; nothing that comes over the network can.
 */
export function simulateFaults(server: FastifyInstance, faults: readonly Fault[]): void {
  const findFault = ({ url }: FastifyRequest) =>
    faults.find(({ path, exact }) => (exact ? url === path : url.startsWith(path)));

  server.addHook('onSend', async (request, reply) => {
    if (findFault(request)?.loseAnswer) {
      reply.hijack();
      request.raw.socket.destroy();
    }
  });
  server.addHook('onRequest', async (request, reply) => {
    const fault = findFault(request);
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
