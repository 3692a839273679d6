/** What to bring into view: a trip into the middle or, as the first one of its day, below the day's header at the top. */
export type TripListScrollRequest =
  { tripId: string; animated: boolean; isFirstOfDay?: boolean } | { monthDividerId: string; animated: boolean };

export interface TripListScrollState {
  selectedTripId?: string;
  selectedMontDividerId?: string;
  /** The trip to be noticed, once it is in view. */
  doAnimateTripId?: string;
  doScroll?: TripListScrollRequest;
  /** The list has been where the person wanted it, and stays where they scroll it from there. */
  didScroll: boolean;
}

type TripListScrollAction =
  | { type: 'tripSelected' | 'tripWithFocusFromNavigation' | 'tripSelectedFromRangeChange'; tripId: string }
  | { type: 'monthDividerSelected'; monthDividerId: string }
  | { type: 'focus' | 'scrollDone' | 'pendingTripNotFound' };

export const INITIAL_SCROLL_STATE: TripListScrollState = { didScroll: false };

/** Where the trip list is to go. A trip that was opened is gone to only once the person is back. */
export function scrollReducer(state: TripListScrollState, action: TripListScrollAction): TripListScrollState {
  switch (action.type) {
    case 'tripSelected':
    case 'tripWithFocusFromNavigation':
      return { selectedTripId: action.tripId, didScroll: false };
    case 'tripSelectedFromRangeChange': {
      const { tripId } = action;
      return { selectedTripId: tripId, doScroll: { tripId, animated: true, isFirstOfDay: true }, didScroll: false };
    }
    case 'monthDividerSelected': {
      const { monthDividerId } = action;
      return {
        ...state,
        selectedTripId: undefined,
        selectedMontDividerId: monthDividerId,
        doScroll: { monthDividerId, animated: true },
        didScroll: false,
      };
    }
    case 'focus': {
      const tripId = state.selectedTripId;
      return { ...state, doScroll: state.didScroll || !tripId ? undefined : { tripId, animated: false } };
    }
    case 'scrollDone':
      return {
        ...state,
        doAnimateTripId: state.selectedTripId,
        selectedTripId: undefined,
        doScroll: undefined,
        didScroll: true,
      };
    case 'pendingTripNotFound':
      return INITIAL_SCROLL_STATE;
  }
}
