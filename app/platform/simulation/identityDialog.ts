import type { FederatedAuthResult } from '../federatedSignIn.types';
import { http } from '../http';
import { getSettings } from '../settings';
import { create, createButton, label, openDialog } from './dialogElements';

type Provider = FederatedAuthResult['federationType'];

const PROVIDER_NAMES: Record<Provider, string> = { google: 'Google', apple: 'Apple' };

/**
 * Stands in for the provider's own page. Whoever comes first with an address chooses its password; the app's server
 * knows the tokens.
 */
export function askForIdentity(provider: Provider): Promise<FederatedAuthResult> {
  return new Promise((resolve, reject) => {
    const { dialog, email, name, password, message, cancel, form } = createDialog(provider);
    // Also by the Escape key.
    dialog.addEventListener('close', () => reject(new Error('user_cancelled')));
    cancel.addEventListener('click', () => dialog.close());
    form.addEventListener('submit', async (event) => {
      event.preventDefault();
      try {
        const token = await requestToken(provider, email.value, password.value);
        resolve({ token, federationType: provider, email: email.value, name: name.value });
        dialog.close();
      } catch (error) {
        message.textContent = error instanceof Error ? error.message : String(error);
      }
    });
  });
}

async function requestToken(provider: Provider, email: string, password: string): Promise<string> {
  const response = await http().fetch(`${getSettings().production.url}simulated-identity/${provider}/sign-in`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ email, password }),
  });
  const { token, error } = await response.json();
  if (!response.ok) {
    throw new Error(error);
  }
  return token;
}

function createDialog(provider: Provider) {
  const title = `Sign in with ${PROVIDER_NAMES[provider]} (simulated)`;
  const form = create('form', {});
  const email = create('input', { type: 'email', name: 'email', autocomplete: 'email', required: '' });
  const name = create('input', { name: 'name', autocomplete: 'name', required: '' });
  const password = create('input', {
    type: 'password',
    name: 'password',
    autocomplete: 'current-password',
    required: '',
  });
  const message = create('div', { role: 'alert', style: 'color: #b3261e' });
  const cancel = createButton('Cancel');
  const fields = [label('Email', email), label('Name', name), label('Password', password)];
  const dialog = openDialog(title, [...fields, message, createButton('Sign in', 'submit'), cancel], form);
  return { dialog, form, email, name, password, message, cancel };
}
