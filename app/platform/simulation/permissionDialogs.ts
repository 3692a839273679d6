import { create, createButton, openDialog } from './dialogElements';
import type { SimulatedPermission } from './phoneMemory';

const NAMES: Record<SimulatedPermission, string> = { motion: 'Physical activity', bluetooth: 'Bluetooth' };

/** Stands in for the system's question, before which the app leaves; `tellVisibility` once the answer counts. */
export function askForPermission(name: SimulatedPermission): Promise<boolean> {
  return new Promise((resolve) => {
    const title = `Allow Jorvela to use: ${NAMES[name]}? (simulated)`;
    const allow = createButton('Allow');
    const refuse = createButton('Don’t allow');
    const dialog = openSystemPage(title, [allow, refuse]);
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

/** Stands in for the app's page in the system's settings. */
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
  const dialog = openSystemPage('Settings (simulated)', [...switches, hint, done]);
  done.addEventListener('click', () => dialog.close());
  dialog.addEventListener('close', tellVisibility);
}

/** While it is open, the app is in the background. */
function openSystemPage(title: string, content: HTMLElement[]): HTMLDialogElement {
  const dialog = openDialog(title, content);
  dialog.dataset.system = 'open';
  tellVisibility();
  return dialog;
}

export const isSystemPageOpen = (): boolean => document.querySelector('dialog[data-system]') !== null;

/** The app looks at its state when it leaves and when it comes back. */
export const tellVisibility = () => void document.dispatchEvent(new Event('visibilitychange'));
