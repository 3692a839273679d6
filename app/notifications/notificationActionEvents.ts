import type { OrganisationRecord } from '../database/schemas/organisation';
import { EventEmitter } from '../foundation/eventEmitter';

export interface TripTypeChoice {
  tripId: string;
  tripTypeId: number;
  organisation?: OrganisationRecord;
}

interface Events {
  tripTypeChange: TripTypeChoice;
  tripTypeReviewChange: TripTypeChoice;
  /** The trip's id. */
  tripTypeReviewApprove: string;
  /** A message to the app's developers. It comes from any part of the app, not from a button. */
  debugNotification: { title: string; body: string };
}

/** What the user chose with a button of a notification. A press on the button may have started the process. */
export const NotificationActionEvents = new EventEmitter<Events>([
  'tripTypeChange',
  'tripTypeReviewChange',
  'tripTypeReviewApprove',
  'debugNotification',
]);
