import type { SdkLocation } from '../../app/platform/locationSdk.types';
import type { Person } from './person';
import type { Phone } from './phone';

const STEP_MILLIS = 5_000;
/** In metres per second. */
const SPEED = 12;
const METRES_PER_DEGREE = 111_195;
/** So long it takes the phone to notice that a drive has begun, or ended. */
const NOTICE_MILLIS = 60_000;

/** The car in which the phone lies. What the phone notices of it wakes the app. */
export class Car {
  private isDriving = false;

  constructor(
    private readonly phone: Phone,
    private readonly person: Person,
  ) {}

  /** To the north, from where it stands. */
  async drive(minutes: number): Promise<void> {
    const { place } = this.phone.recorder;
    const way: SdkLocation[] = [];
    place.speed = SPEED;
    for (let millis = 0; millis < minutes * 60_000; millis += STEP_MILLIS) {
      way.push(this.phone.recorder.locate(this.phone.clock.now()));
      if (!this.isDriving && millis >= NOTICE_MILLIS) {
        this.isDriving = true;
        this.phone.tell('driveStart', { start: way, preStart: [], metaData: { trigger: { type: 'activity' } } });
      }
      await this.person.pass(STEP_MILLIS);
      place.latitude += (SPEED * STEP_MILLIS) / 1000 / METRES_PER_DEGREE;
      this.record();
    }
  }

  async stand(minutes: number): Promise<void> {
    this.phone.recorder.place.speed = 0;
    this.record();
    await this.person.pass(NOTICE_MILLIS);
    this.isDriving = false;
    this.phone.tell('driveStop', { trigger: { type: 'activity' } });
    this.phone.tell('stillActivityConfirmed');
    await this.person.pass(minutes * 60_000 - NOTICE_MILLIS);
  }

  private record(): void {
    const { clock, recorder } = this.phone;
    if (recorder.state.enabled) {
      const location = recorder.locate(clock.now());
      recorder.locations.push(location);
      this.phone.tell('locationUpdate', location);
    }
  }
}
