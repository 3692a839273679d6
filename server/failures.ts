import { randomUUID } from 'node:crypto';
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { html } from './pages/html';
import { sendPage } from './pages/page';
import { RefusedError } from './refusedError';
import { getBrowserWording } from './wording/browserWording';
import { type TextKey, Wording } from './wording/wording';

/** A refusal that people meet, and therefore read in their language. Its message is the English text, for logs. */
export class ReadableRefusal extends RefusedError {
  constructor(
    statusCode: number,
    private readonly key: TextKey,
    private readonly values: Record<string, string | number> = {},
  ) {
    super(statusCode, new Wording('en', 'GB').t(key, values));
  }

  explain(wording: Wording): string {
    return wording.t(this.key, this.values);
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
    if (error instanceof RefusedError || status < 500) {
      const isForPerson = error instanceof ReadableRefusal || asksForPage(request);
      const text = isForPerson ? explainRefusal(error, getBrowserWording(request)) : error.message;
      return sendFailure(reply, status, text, error instanceof RefusedError ? error.details : {});
    }
    logFailure(request, error);
    return sendFailure(reply, 500, describeFailure(request));
  });
}

/** What a page says. Other refusals are worded for whoever writes programs, and a person meets them only by odd ways. */
export const explainRefusal = (error: Error, wording: Wording): string =>
  error instanceof ReadableRefusal ? error.explain(wording) : wording.t('pages.failures.unusable');

const asksForPage = ({ headers }: FastifyRequest): boolean => headers.accept?.includes('text/html') ?? false;

const TITLES: Record<number, TextKey> = { 401: 'pages.failures.sign_in', 404: 'pages.failures.not_found' };

/** Programs get JSON; a person who opened an address, or sent a form, gets a page. */
export function sendFailure(reply: FastifyReply, status: number, text: string, details = {}): FastifyReply {
  reply.code(status);
  if (!asksForPage(reply.request)) {
    return reply.send({ error: text, ...details });
  }
  const wording = getBrowserWording(reply.request);
  return sendPage(reply, {
    title: wording.t(TITLES[status] ?? 'pages.failures.other'),
    content: html`<p>${text}</p>
      <p class="actions outside-app"><a class="button" href="/">${wording.t('pages.failures.open_app')}</a></p>`,
    needsSignIn: status === 401,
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
