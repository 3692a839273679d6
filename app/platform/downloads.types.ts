export interface StoredFile {
  name: string;
  location: string;
}

/** Files that a person has fetched. They have a place of their own, apart from what the app stores for itself. */
export interface Downloads {
  /** `name` is that of a file, without any folder. On phones it takes the place of an earlier one. Rejects when the server answers with anything but the file. */
  download(url: string, headers: Record<string, string>, name: string): Promise<StoredFile>;
  /**
   * Resolves when the file is shown; `onClose` follows, on an iPhone when the person is done with it. Rejects when nothing
   * shows it, in a window of an iPhone's home screen also when the latest press was some seconds ago.
   */
  open(file: StoredFile, options: { mime: string; onClose(): void }): Promise<void>;
  /** Rather too often than too late: the next person on this phone must not find them. */
  deleteAll(): Promise<void>;
}
