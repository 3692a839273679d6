export interface ShareOptions {
  message?: string;
  title?: string;
  subject?: string;
  /** Of a page, or of a file on this phone. */
  url?: string;
  /** The MIME type of a file. */
  type?: string;
}

export interface ShareResult {
  success: boolean;
  /** The person closed the sheet; that is no failure. */
  dismissedAction?: boolean;
}

/** The system's sheet from which a person sends something to others. */
export interface Share {
  open(options: ShareOptions): Promise<ShareResult>;
}
