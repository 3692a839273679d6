export interface ShareOptions {
  message?: string;
  title?: string;
  subject?: string;
  url?: string;
  /** MIME type of the file at `url`. */
  type?: string;
}

export interface ShareResult {
  success: boolean;
  /** The person closed the sheet; that is no failure. */
  dismissedAction?: boolean;
}

export interface Share {
  open(options: ShareOptions): Promise<ShareResult>;
}
