import type { FastifyRequest } from 'fastify';
import { Wording } from './wording';

/** For pages that need no account: in the first language that the browser asks for. */
export const getBrowserWording = ({ headers }: FastifyRequest): Wording =>
  new Wording(/^[a-z]{2,3}(-[A-Z]{2})?\b/.exec(headers['accept-language'] ?? '')?.[0] ?? 'en', 'GB');
