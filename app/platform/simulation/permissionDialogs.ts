import { create } from './dialogElements';
import type { SimulatedPermission } from './phoneMemory';

const NAMES: Record<SimulatedPermission, string> = { motion: 'Physical activity', bluetooth: 'Bluetooth' };
const BOX_STYLE = 'display: grid; gap: 16px; width: min(280px, 80vw); font: 16px/1.4 OpenSans, sans-serif';
const DIALOG_STYLE = 'padding: 24px; border: 0; border-radius: 12px';
const BUTTON_STYLE =
  'min-height: 44px; border: 0; border-radius: 8px; background: #e4eeeb; color: #003328; font: inherit';

/** Stands in for the system's question. */
export function askForPermission(name: SimulatedPermission): Promise<boolean> {
  return new Promise((resolve) => {
    const title = `Allow Jorvela to use: ${NAMES[name]}? (simulated)`;
    const allow = createButton('Allow');
    const refuse = createButton('Don’t allow');
    const dialog = openDialog(title, [allow, refuse]);
    let isAllowed = false;
    allow.addEventListener('click', () => {
      isAllowed = true;
      dialog.close();
    });
    refuse.addEventListener('click', () => dialog.close());
    // Also by the Escape key.
    dialog.addEventListener('close', () => resolve(isAllowed));
  });
}

/** Stands in for the app's page in the system's settings. While it is open, the app is in the background. */
export function showSettingsPage(
  isAllowed: Record<SimulatedPermission, boolean>,
  onChange: (name: SimulatedPermission, isAllowed: boolean) => void,
): void {
  const switches = Object.entries(NAMES).map(([name, text]) => {
    const row = create('label', {}, text);
    const box = create('input', { type: 'checkbox' });
    box.checked = isAllowed[name as SimulatedPermission];
    box.addEventListener('change', () => onChange(name as SimulatedPermission, box.checked));
    row.prepend(box);
    return row;
  });
  const hint = create('span', {}, 'Location and notifications: press the sign beside the address of this page.');
  const done = createButton('Back to the app');
  const dialog = openDialog('Settings (simulated)', [...switches, hint, done]);
  dialog.dataset.settings = 'open';
  done.addEventListener('click', () => dialog.close());
  dialog.addEventListener('close', tellVisibility);
  tellVisibility();
}

export const isSettingsPageOpen = (): boolean => document.querySelector('dialog[data-settings]') !== null;

const tellVisibility = () => document.dispatchEvent(new Event('visibilitychange'));

const createButton = (text: string) => create('button', { type: 'button', style: BUTTON_STYLE }, text);

function openDialog(title: string, content: HTMLElement[]): HTMLDialogElement {
  const box = create('div', { style: BOX_STYLE });
  box.append(create('strong', {}, title), ...content);
  const dialog = create('dialog', { 'aria-label': title, style: DIALOG_STYLE });
  dialog.append(box);
  dialog.addEventListener('close', () => dialog.remove());
  document.body.append(dialog);
  dialog.showModal();
  return dialog;
}
