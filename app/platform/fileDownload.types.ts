export interface FileDownload {
  /** Stores the answer's body as the file `path`, and resolves with the status when all of it is there. */
  download(url: string, headers: Record<string, string>, path: string): Promise<{ status: number }>;
}
