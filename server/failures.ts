import { randomUUID } from 'node:crypto';
import type { FastifyError, FastifyInstance, FastifyRequest } from 'fastify';

/** A refusal whose text the client may read. */
export class RefusedError extends Error {
  constructor(
    readonly statusCode: number,
    message: string,
    /** Members of the answer beside the text. */
    readonly details: Record<string, unknown> = {},
  ) {
    super(message);
  }
}

export const createRequestId = (): string => randomUUID();

/**
 * Whatever fails inside is logged, with an id by which the person who met it can ask about it; the client learns
 * nothing else, since messages of failures name files and records.
 */
export function answerFailures(server: FastifyInstance): void {
  server.setErrorHandler<FastifyError | RefusedError>((error, request, reply) => {
    const status = error.statusCode ?? 500;
    if (error instanceof RefusedError) {
      return reply.code(status).send({ error: error.message, ...error.details });
    }
    if (status < 500) {
      return reply.code(status).send({ error: error.message });
    }
    logFailure(request, error);
    return reply.code(500).send({ error: describeFailure(request) });
  });
}

export function describeFailure({ id }: FastifyRequest): string {
  return `Something went wrong on the server. Request ${id}`;
}

/** The path is logged as it is declared: the one that was asked for may hold names and secrets. */
export function logFailure({ id, method, routeOptions }: FastifyRequest, error: unknown): void {
  console.error(`Request ${id} failed: ${method} ${routeOptions.url ?? ''}`, error);
}
