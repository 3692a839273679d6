import { expect, it } from 'vitest';
import { getConfig } from '../foundation/config';
import { http } from '../platform/http';
import { replaceService } from '../platform/service';
import { sendConsent } from './consent';

const ANN = { userId: 'ann', name: 'Ann & Søn', email: 'ann+1@example.com' };

it('reports each document that a new user has agreed to, with the text of the agreement', async () => {
  Object.assign(getConfig().LEGAL_MONSTER, { apiBaseUrl: 'https://consent.example/api/v1/', apiKeyLIVE: 'key' });
  const requests: URL[] = [];
  const documents = ['terms', 'privacy'].map((public_key) => ({ document: { public_key } }));
  replaceService(http, {
    fetch: async (url) => {
      requests.push(new URL(url));
      return Response.json(documents);
    },
  });
  await sendConsent(ANN);
  await sendConsent({ ...ANN, federationType: 'google' });
  const consents = requests.filter(({ pathname }) => pathname.endsWith('/consents'));
  expect(consents.map(({ searchParams }) => searchParams.get('document_public_key'))).toEqual([
    'terms',
    'privacy',
    'terms',
    'privacy',
  ]);
  const { cta_to_consent_text: text, ...values } = Object.fromEntries(consents[0]?.searchParams ?? []);
  expect(values).toEqual({
    key: 'key',
    document_public_key: 'terms',
    identifier: 'ann',
    name: ANN.name,
    email: ANN.email,
    active_consent: 'true',
  });
  expect(text).toBe('By proceeding you agree to our Terms of Service and Privacy Policy');
  expect(consents[2]?.searchParams.get('cta_to_consent_text')).toMatch(/in your Google Account\.$/);
});
