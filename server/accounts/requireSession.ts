import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Sessions } from './sessions';

/**
 * Refuses strangers at all routes of this group, before their bodies are read. Gives the way to learn whose request it
 * is.
 */
export function requireSession(routes: FastifyInstance, sessions: Sessions): (request: FastifyRequest) => string {
  const userIds = new WeakMap<FastifyRequest, string>();
  routes.addHook('onRequest', async (request, reply) => {
    const userId = sessions.find(request.headers.authorization)?.userId;
    if (!userId) {
      return reply.code(401).send({ error: 'Sign in first.' });
    }
    userIds.set(request, userId);
  });
  return (request) => {
    const userId = userIds.get(request);
    if (!userId) {
      throw new Error('This route asks for no session');
    }
    return userId;
  };
}
