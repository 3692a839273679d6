import { type ReactNode, useState } from 'react';
import type { TripRecord } from '../database/schemas/trip';
import { getUser } from '../database/user';
import { getMaximumDateForTripDateEdits, getMinimumDateForTripDateEdits } from '../domain/userFacts';
import { now } from '../foundation/clock';
import { logButtonPressedEvent } from '../telemetry/analytics';
import { TripDateTimeSelector } from './TripDateTimeSelector';

interface DatePicker {
  picker: ReactNode;
  /**
   * Asks when the trip started. If `minimum` is given, this is the time of the start, and the picker asks when the trip
   * stopped.
   */
  showDateTimePicker: (date?: Date | null, minimum?: Date | null) => void;
}

export function useTripDatePicker(
  trip: TripRecord,
  setDateTime: (date: Date, isStart: boolean) => void,
  context = 'trip_detail',
): DatePicker {
  const [isVisible, setVisible] = useState(false);
  const [{ date, isStart, minimum }, setState] = useState<{ date: Date; isStart: boolean; minimum?: Date }>(() => ({
    date: trip.startAt ?? now(),
    isStart: true,
  }));
  return {
    picker: (
      <TripDateTimeSelector
        tripId={trip.id}
        tripStartAt={trip.startAt}
        tripStopAt={trip.stopAt}
        visible={isVisible}
        datePickerDate={date}
        datePickerIsStartDate={isStart}
        datePickerMinDate={minimum}
        datePickerMaxDate={getMaximumDateForTripDateEdits()}
        onHide={() => setVisible(false)}
        onSetDateState={(chosen) => setState({ date: chosen, isStart, minimum })}
        onSelectDateTime={(_, chosen) => setDateTime(chosen, isStart)}
      />
    ),
    showDateTimePicker(shown, earliest) {
      setState({
        date: shown ?? now(),
        isStart: !earliest,
        minimum: earliest ?? getMinimumDateForTripDateEdits(getUser()),
      });
      setVisible(true);
      logButtonPressedEvent('open_time_picker', context);
    },
  };
}
