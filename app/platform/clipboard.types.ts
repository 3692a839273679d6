export interface Clipboard {
  hasText(): Promise<boolean>;
  /** May ask the person; "" when refused. */
  getText(): Promise<string>;
  setText(text: string): Promise<void>;
}
