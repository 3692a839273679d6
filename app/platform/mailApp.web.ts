import type { MailApp } from './mailApp.types';
import { defineService } from './service';

/** A page cannot open an inbox, only the program that has it. */
export const mailApp = defineService<MailApp>(() => ({
  async openInbox() {
    window.location.assign('mailto:');
  },
}));
