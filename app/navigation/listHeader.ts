import { t } from '../localization/translations';
import { logButtonPressedEvent } from '../telemetry/analytics';
import { navigate } from './navigation';
import { RouteNames } from './routeNames';

/** Opens the form for a new record of a settings list. */
export function navigateToAddResource(itemsType: string): void {
  if (itemsType === 'vehicle') {
    navigate(RouteNames.SettingsVehiclesCreate);
  } else if (itemsType === 'organisation') {
    navigate(RouteNames.SettingsOrganisationCreate, { params: { title: t('organisations.create.header') } });
  } else if (itemsType === 'location') {
    navigate(RouteNames.SettingsLocationCreate);
  }
  logButtonPressedEvent(`add_${itemsType}`, 'item_list_nav_header');
}

export function navigateToAddTag(organisationId: string): void {
  navigate(RouteNames.SettingsTagsEditTag, { params: { organisationId } });
}
