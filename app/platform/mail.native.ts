import { composeAsync } from 'expo-mail-composer';
import type { Mail } from './mail.types';
import { defineService } from './service';

export const mail = defineService<Mail>(() => ({
  async compose({ to, subject, attachmentPath }) {
    await composeAsync({ recipients: [to], subject, attachments: [attachmentPath] });
  },
}));
