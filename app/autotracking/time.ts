import { parseUTCDateFromString } from '../foundation/dates';

/** A time of day on the phone's clock. As JSON it is an object with the one field `date`. */
export class Time {
  /** That time on 1 January 1970; UTC is only the carrier. */
  readonly date: Date;

  constructor(hours: number, minutes: number) {
    if (!(hours >= 0 && hours <= 23)) {
      throw new Error(`Invalid hours: ${hours}`);
    }
    if (!(minutes >= 0 && minutes <= 59)) {
      throw new Error(`Invalid minutes: ${minutes}`);
    }
    this.date = new Date(Date.UTC(1970, 0, 1, hours, minutes));
  }

  static fromDateString(text: string): Time {
    const date = parseUTCDateFromString(text);
    return new Time(date.getUTCHours(), date.getUTCMinutes());
  }
}
