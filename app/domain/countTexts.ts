import { isSingular, t } from '../localization/translations';

/** Such as "3 trips". */
export function getTripCountText(tripsCount: number): string {
  return t(isSingular(tripsCount) ? 'trips.list.list_item_subtitle_single' : 'trips.list.list_item_subtitle_plural', {
    tripsCount,
  });
}
