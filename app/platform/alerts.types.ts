export interface AlertButton {
  text: string;
  onPress?: () => void;
  style?: 'default' | 'cancel' | 'destructive';
}

/** A question of the system, over everything else. */
export interface Alerts {
  /**
   * Shows the buttons in the given order; without any, one that closes. Only a button closes the alert, since callers
   * wait for the answer.
   */
  show(title: string, message?: string, buttons?: AlertButton[]): void;
}
