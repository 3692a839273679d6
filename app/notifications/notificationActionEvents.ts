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
  /** Not from a button: any part of the app may tell the app's makers something. */
  debugNotification: { title: string; body: string };
}

/** What the person chose with a button of a notification, which may have started the process. */
export const NotificationActionEvents = new EventEmitter<Events>([
  'tripTypeChange',
  'tripTypeReviewChange',
  'tripTypeReviewApprove',
  'debugNotification',
]);
