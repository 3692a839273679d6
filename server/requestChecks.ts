import createCompilers from '@fastify/ajv-compiler';
import type { FastifyInstance } from 'fastify';

type Compile = ReturnType<ReturnType<typeof createCompilers>>;

let compile: Compile | undefined;

/** What requests have to look like is compiled when the first of each kind comes: the server is up sooner. */
export function checkRequests(server: FastifyInstance): void {
  server.setValidatorCompiler((route) => {
    let check: ReturnType<Compile> | undefined;
    return (data) => {
      // Numbers in paths come as texts; but a text is no list.
      compile ??= createCompilers()({}, { customOptions: { coerceTypes: true } });
      check ??= compile(route);
      return check(data) ? true : { error: check.errors ?? [] };
    };
  });
}
