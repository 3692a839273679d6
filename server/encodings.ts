import type { FastifyRequest } from 'fastify';

/** The smaller first. Browsers take Brotli over https and from their own machine only. */
const ENCODINGS = ['br', 'gzip'] as const;

type Encoded<Form> = Partial<Record<(typeof ENCODINGS)[number], Form>>;

/** In which of the forms that there are a client gets an answer; in none if it takes it only as it is. */
export function chooseEncoding({ headers }: FastifyRequest, forms: Encoded<unknown>) {
  return ENCODINGS.find((name) => headers['accept-encoding']?.includes(name) && forms[name]);
}
