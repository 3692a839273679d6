import type { FastifyInstance } from 'fastify';

/** Lets the routes of this group receive what forms send. A field that is there several times becomes a list. */
export function receiveForms(routes: FastifyInstance): void {
  routes.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    async (_: unknown, body: string) => {
      const fields = new URLSearchParams(body);
      return Object.fromEntries(
        [...new Set(fields.keys())].map((name) => {
          const values = fields.getAll(name);
          return [name, values.length > 1 ? values : values[0]];
        }),
      );
    },
  );
}
