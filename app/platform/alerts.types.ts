export interface AlertButton {
  text: string;
  onPress?: () => void;
  style?: 'default' | 'cancel' | 'destructive';
}

export interface AlertContent {
  title: string;
  message?: string;
  buttons?: AlertButton[];
}

/** A question of the system, over everything else. */
export interface Alerts {
  /**
   * Shows the buttons in the given order; without any, one that closes. Only a button closes the alert, since callers
   * wait for the answer.
   */
  show(title: string, message?: string, buttons?: AlertButton[]): void;
  /**
   * Where the system has no alerts of its own, `draw` gets those that were shown, also those from before. Elsewhere
   * `onAnswer` hears when a button has closed one. Gives the function that stops it.
   */
  setHost(draw: (alert: AlertContent) => void, onAnswer?: () => void): () => void;
}
