import { Directory, File, Paths } from 'expo-file-system';
import type { FileSystem } from './fileSystem.types';
import { defineService } from './service';

export const fileSystem = defineService<FileSystem>(() => ({
  documentsFolder: Paths.document.uri.replace(/\/$/, ''),
  temporaryFolder: Paths.cache.uri.replace(/\/$/, ''),
  exists: async (path) => new File(path).exists,
  readText: (path) => new File(path).text(),
  writeText: async (path, text) => new File(path).write(text),
  appendText: async (path, text) => new File(path).write(text, { append: true }),
  async delete(path) {
    const file = new File(path);
    if (file.exists) {
      file.delete();
    }
  },
  list: async (folder) =>
    new Directory(folder)
      .list()
      .filter((entry) => entry instanceof File)
      .map((file) => file.name),
}));
