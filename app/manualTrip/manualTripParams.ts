/** What the steps of a trip that is entered by hand hand on to each other. */
export interface ManualTripParams {
  tripId: string;
  /** The trip is in the log already, and changes only once the new route is chosen. */
  isEdit?: boolean;
  /** Chosen in a step before. */
  newStartLocationId?: string;
  newStopLocationId?: string;
}

export interface ManualTripStep {
  route: { params: ManualTripParams };
}
