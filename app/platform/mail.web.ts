import { fileSystem } from './fileSystem';
import type { Mail } from './mail.types';
import { defineService } from './service';

/** A page cannot attach a file: it is downloaded, for the person to attach. */
export const mail = defineService<Mail>(() => ({
  async compose({ to, subject, attachmentPath }) {
    const address = URL.createObjectURL(
      new Blob([await fileSystem().readText(attachmentPath)], { type: 'text/plain' }),
    );
    const link = document.createElement('a');
    link.href = address;
    link.download = attachmentPath.slice(attachmentPath.lastIndexOf('/') + 1);
    link.click();
    // Some browsers read the address only after this turn.
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
    window.location.assign(`mailto:${encodeURIComponent(to)}?subject=${encodeURIComponent(subject)}`);
  },
}));
