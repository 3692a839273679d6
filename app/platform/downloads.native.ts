import { Directory, File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Platform } from 'react-native';
import { showAndroidScreen } from './androidScreens.native';
import type { Downloads } from './downloads.types';
import { defineService } from './service';

const getFolder = () => new Directory(Paths.document, 'downloads');

export const downloads = defineService<Downloads>(() => ({
  async download(url, headers, name) {
    getFolder().create({ intermediates: true, idempotent: true });
    const file = findFreeFile(name);
    await File.downloadFileAsync(url, file, { headers });
    return { name: file.name, location: file.uri };
  },
  async open({ location }, { mime, onClose }) {
    if (Platform.OS === 'android') {
      await showAndroidScreen('android.intent.action.VIEW', { data: new File(location).contentUri, type: mime });
    } else {
      // Its sheet shows the file, and offers to print, keep or send it.
      await shareAsync(location);
    }
    onClose();
  },
  async deleteAll() {
    const folder = getFolder();
    if (folder.exists) {
      folder.delete();
    }
  },
}));

function findFreeFile(name: string): File {
  const dot = name.lastIndexOf('.');
  let file = new File(getFolder(), name);
  for (let number = 2; file.exists; number++) {
    file = new File(getFolder(), `${name.slice(0, dot)} (${number})${name.slice(dot)}`);
  }
  return file;
}
