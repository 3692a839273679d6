import { randomUUID } from 'node:crypto';
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { html } from './pages/html';
import { sendPage } from './pages/page';
import { getBrowserWording } from './wording/browserWording';
import type { TextKey } from './wording/wording';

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
      return sendFailure(reply, status, error.message, error.details);
    }
    if (status < 500) {
      return sendFailure(reply, status, error.message);
    }
    logFailure(request, error);
    return sendFailure(reply, 500, describeFailure(request));
  });
}

const TITLES: Record<number, TextKey> = { 401: 'pages.failures.sign_in', 404: 'pages.failures.not_found' };

/** Programs get JSON; a person who opened an address, or sent a form, gets a page. */
export function sendFailure(reply: FastifyReply, status: number, text: string, details = {}): FastifyReply {
  reply.code(status);
  if (!reply.request.headers.accept?.includes('text/html')) {
    return reply.send({ error: text, ...details });
  }
  const wording = getBrowserWording(reply.request);
  return sendPage(reply, {
    title: wording.t(TITLES[status] ?? 'pages.failures.other'),
    content: html`<p>${text}</p>
      <p class="actions outside-app"><a class="button" href="/">${wording.t('pages.failures.open_app')}</a></p>`,
    wording,
  });
}

export function describeFailure(request: FastifyRequest): string {
  return getBrowserWording(request).t('pages.failures.server', { id: request.id });
}

/** The path is logged as it is declared: the one that was asked for may hold names and secrets. */
export function logFailure({ id, method, routeOptions }: FastifyRequest, error: unknown): void {
  console.error(`Request ${id} failed: ${method} ${routeOptions.url ?? ''}`, error);
}
