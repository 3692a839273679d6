import type { Downloads } from './downloads.types';
import { http } from './http';
import { defineService } from './service';

/** The browser keeps what a person downloads in a folder of its own, and asks them where if they want it to. */
export const downloads = defineService<Downloads>(() => {
  const locations = new Set<string>();
  return {
    async download(url, headers, name) {
      const response = await http().fetch(url, { headers });
      if (!response.ok) {
        throw new Error(`The download was answered with ${response.status}`);
      }
      const location = URL.createObjectURL(await response.blob());
      locations.add(location);
      return { name, location };
    },
    async open({ name, location }, { onClose }) {
      const link = document.createElement('a');
      link.href = location;
      link.download = name;
      link.click();
      onClose();
    },
    async deleteAll() {
      for (const location of locations) {
        URL.revokeObjectURL(location);
      }
      locations.clear();
    },
  };
});
