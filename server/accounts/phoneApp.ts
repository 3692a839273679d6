import type { FastifyRequest } from 'fastify';

/** Browsers name the page that asks, and the phone app has none. All else that it tells of itself the web app tells too. */
export const isFromPhoneApp = ({ headers }: Pick<FastifyRequest, 'headers'>): boolean => headers.origin === undefined;

/** Stands in the links of e-mails that the phone app has asked for. */
export const FOR_APP = { app: '1' };

/**
 * Whether the page that such a link has opened may lead into the app: it is on this phone only if it has asked, and where
 * it is missing, a button for it does nothing.
 */
export const isAwaitedInApp = ({ query, headers }: FastifyRequest): boolean =>
  (query as Partial<typeof FOR_APP>).app !== undefined && /Android|iPhone|iPad/.test(headers['user-agent'] ?? '');
