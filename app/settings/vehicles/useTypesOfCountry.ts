import { useEffect, useEffectEvent, useState } from 'react';
import { getDefaultVehicleTypeEntity, getVehicleTypesFromCountry, type VehicleType } from '../../edits/vehicleTypes';
import { t } from '../../localization/translations';
import { alerts } from '../../platform/alerts';
import { useIsInFront } from '../../ui/useIsInFront';
import { showVehicleServerAlert } from './showVehicleServerAlert';

/** The vehicle types of a country, and the one that is chosen of them. Without a connection there is nothing to do but go. */
export function useTypesOfCountry(countryId: string, isConnected: boolean, goBack: () => void) {
  const [types, setTypes] = useState<readonly VehicleType[]>([]);
  const [typeId, setTypeId] = useState<number>();
  const [isLoading, setLoading] = useState(false);
  const [attempt, setAttempt] = useState(0);
  const isInFront = useIsInFront();

  const showNoInternet = useEffectEvent(() =>
    alerts().show(t('settings.vehicles.error.no_internet_headline'), t('settings.vehicles.error.no_internet_text'), [
      { text: t('buttons.ok'), onPress: goBack },
    ]),
  );
  const receive = useEffectEvent((loaded: VehicleType[] | undefined) => {
    setTypes(loaded ?? []);
    setTypeId((getDefaultVehicleTypeEntity(loaded ?? []) ?? loaded?.[0])?.id);
    setLoading(false);
    if (!loaded && isInFront()) {
      showVehicleServerAlert(() => setAttempt(attempt + 1), goBack);
    }
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt asks again
  useEffect(() => {
    if (!isConnected) {
      if (isInFront()) {
        showNoInternet();
      }
      return;
    }
    let isCurrent = true;
    setLoading(true);
    getVehicleTypesFromCountry(countryId).then((loaded) => isCurrent && receive(loaded));
    return () => {
      isCurrent = false;
    };
  }, [countryId, isConnected, attempt]);

  return { types, typeId, setTypeId, isLoading };
}
