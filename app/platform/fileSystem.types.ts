/** The app's own files, all of them texts in UTF-8. A path is one of the two folders, "/" and a file name. */
export interface FileSystem {
  /** Kept until the app deletes it. */
  readonly documentsFolder: string;
  /** The system may clear it while the app is not running. */
  readonly temporaryFolder: string;
  exists(path: string): Promise<boolean>;
  /** Rejects when there is no such file. */
  readText(path: string): Promise<string>;
  writeText(path: string, text: string): Promise<void>;
  /** Creates the file when it is missing; costs no more than the new text. */
  appendText(path: string, text: string): Promise<void>;
  /** A file that does not exist is no error. */
  delete(path: string): Promise<void>;
  /** The names of the files in one of the two folders. */
  list(folder: string): Promise<string[]>;
}
