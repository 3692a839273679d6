import { CurrencyTable } from '../../app/domain/currencyTable';
import { getCountryDataSlim, getCurrencyId, getDistanceUnit } from '../../app/localization/countries';
import { toConnection } from '../connection';

export const VEHICLE_TYPES = [
  { id: '1', name: 'Car' },
  { id: '2', name: 'Motorcycle' },
  { id: '3', name: 'Bicycle' },
];

/** The value of a field of the type `Country`. */
export function describeCountry(countryId: string) {
  const country = getCountryDataSlim(countryId);
  const symbol = CurrencyTable.find(([code]) => code === getCurrencyId(countryId))?.[1] ?? '';
  return (
    country && {
      ...country,
      distanceUnit: getDistanceUnit(countryId),
      currencyFormat: { symbol },
      vehicleTypes: toConnection(VEHICLE_TYPES),
    }
  );
}
