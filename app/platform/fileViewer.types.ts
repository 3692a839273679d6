export interface FileViewer {
  /** Resolves when the file is shown; `onClose` follows when the person closes it. Rejects when nothing can show it. */
  open(path: string, options: { displayName: string; onClose(): void }): Promise<void>;
}
