import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Sessions } from './accounts/sessions';
import { keepWaiting } from './slowClients';
import { FairTurns } from './threads/fairTurns';

/** A day of trips is smaller. */
const LARGE_BYTES = 1024 * 1024;
const TAKEN_AT_ONCE = 4;

/**
 * Each is held in memory until all of it is taken over, so the rest of the large ones wait outside. Strangers can't send any,
 * and take no turn from others.
 */
export function takeLargeBodiesInTurn(server: FastifyInstance, sessions: Sessions): void {
  const turns = new FairTurns(TAKEN_AT_ONCE);
  const ends = new WeakMap<FastifyRequest, () => void>();

  server.addHook('preParsing', async (request, reply) => {
    const { 'content-length': length, 'transfer-encoding': coding, authorization } = request.headers;
    const isLarge = request.method === 'POST' && (coding || Number(length ?? 0) > LARGE_BYTES);
    const userId = isLarge && sessions.find(authorization)?.userId;
    if (!userId) {
      return;
    }
    const turn = new Promise<void>((begin, refuse) => {
      const work = () =>
        new Promise<void>((end) => {
          ends.set(request, end);
          reply.raw.once('close', end);
          // Nobody is there any more.
          if (request.raw.destroyed) {
            end();
          }
          begin();
        });
      turns.run(userId, false, work).catch(refuse);
    });
    await keepWaiting(request, turn);
  });

  server.addHook('onSend', async (request) => {
    const end = ends.get(request);
    if (end) {
      // However slowly the answer is read.
      request.body = undefined;
      end();
    }
  });
}
