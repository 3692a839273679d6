export interface TimeZone {
  /** The moment whose local time in the app is what the phone's clock shows at `date`. */
  toPhoneTime(date: Date): Date;
}
