import { TRIP_TYPE_LOOKS } from '../tripViews/tripPalettes';
import { Picture } from '../ui/Picture';
import { IconSize } from '../ui/sizes';

export function TripTypeIconView({
  tripTypeId,
  size = IconSize.XS,
}: {
  tripTypeId: number;
  size?: typeof IconSize.XS;
}) {
  const looks: Partial<Record<number, (typeof TRIP_TYPE_LOOKS)[1]>> = TRIP_TYPE_LOOKS;
  const look = looks[tripTypeId];
  return look ? <Picture source={look.icon} size={size} tint={look.color} /> : null;
}
