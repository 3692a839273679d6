import type { FastifyInstance } from 'fastify';

/** Lets the routes of this group receive what forms send. Of a field that is there several times the last counts. */
export function receiveForms(routes: FastifyInstance): void {
  // Other kinds of bodies could bring lists and objects where a field of a form is a text.
  routes.removeAllContentTypeParsers();
  routes.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    async (_: unknown, body: string) => {
      return Object.fromEntries(new URLSearchParams(body));
    },
  );
  routes.addHook('preValidation', async (request) => {
    if (request.method === 'POST') {
      request.body ??= {};
    }
  });
}
