export interface TimeZone {
  /**
   * Moves `date` so that the app shows it with the time on the phone's clock, even if the app still uses an earlier
   * time zone.
   */
  toPhoneTime(date: Date): Date;
}
