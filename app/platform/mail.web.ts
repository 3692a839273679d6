import { defineService } from './service';

interface Mail {
  /** Opens the person's mail program with a new message. A page cannot attach a file: it is downloaded, to be attached. */
  compose(message: { to: string; subject: string; fileName: string; text: string }): void;
}

export const mail = defineService<Mail>(() => ({
  compose({ to, subject, fileName, text }) {
    const address = URL.createObjectURL(new Blob([text], { type: 'text/plain' }));
    const link = document.createElement('a');
    link.href = address;
    link.download = fileName;
    link.click();
    // Some browsers read the address only after this turn.
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
    window.location.assign(`mailto:${encodeURIComponent(to)}?subject=${encodeURIComponent(subject)}`);
  },
}));
