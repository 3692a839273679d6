import type { ComponentProps } from 'react';
import { TripTypeId } from '../../app/database/tripCodes';
import { getCurrencyOptions } from '../../app/domain/currencies';
import { DayHeader, MonthDivider } from '../../app/tripList/sections';
import { TripOverviewCard } from '../../app/tripList/TripOverviewCard';

const ignore = () => {};
const at = (hour: number, minute: number) => new Date(2024, 4, 20, hour, minute);
const place = (name: string | null, address: string | null, time: Date, placeholder?: string) => ({
  name,
  address,
  postalDistrictString: address ? '1620 København V' : undefined,
  placeholder,
  time,
});
const getSummary = () => ({
  tripsCount: 12,
  distance: 1_204_500,
  distanceUnit: 'km',
  reimbursement: 4_565_000,
  currencyOptions: getCurrencyOptions('DK'),
});

function Sample(props: Partial<ComponentProps<typeof TripOverviewCard>>) {
  return (
    <TripOverviewCard
      tripId="trip"
      workplace="Business"
      startLocation={place('Office', 'Vesterbrogade 12', at(8, 5))}
      stopLocation={place(null, null, at(8, 40), 'Strandvejen 340, Klampenborg')}
      tripTypeId={TripTypeId.BUSINESS}
      currencyOptions={getCurrencyOptions('DK')}
      reimbursement="45.5"
      distance="12.0 km"
      onItemPressed={ignore}
      onAddReturnTripPress={ignore}
      {...props}
    />
  );
}

export const tripCards = {
  'trip-cards': {
    business: <Sample needsReview vehicleName="Blue van" hasNote hasTag />,
    private: <Sample tripTypeId={TripTypeId.PRIVATE} workplace="Personal" distance="1,204 km" showReturnTripButton />,
    'with-long-names': (
      <Sample
        workplace="A workplace whose name is longer than any card"
        stopLocation={place('A customer with a long name at the end of the world', 'Vesterbrogade 12', at(9, 0))}
        vehicleName="A van that was named by its whole family together"
        hasNote
      />
    ),
    month: <MonthDivider title="May 2024" tripsCount={12} summary={getSummary()} onPress={ignore} />,
    'month-without-trips': <MonthDivider title="April 2024" tripsCount={0} onPress={ignore} />,
    day: <DayHeader title="Monday, May 20" summary={getSummary()} />,
  },
};
