import { noTripsPicture } from '../images/pictures';
import { t } from '../localization/translations';
import { EmptyScreen } from '../ui/EmptyScreen';

export function TripListScreen() {
  return (
    <EmptyScreen
      image={noTripsPicture}
      headline={t('trips.empty_state.title')}
      description={t('trips.empty_state.description')}
    />
  );
}
