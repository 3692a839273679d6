import { saveAutoTrackingSettings } from './saveTrackingSettings';
import { getAutoTrackingSettings } from './trackingSettings';

/** Trips that start by themselves no longer get that vehicle. */
export function vehicleArchived(vehicleId: string): void {
  const settings = getAutoTrackingSettings();
  saveAutoTrackingSettings({ ...settings, vehicleId: settings.vehicleId === vehicleId ? null : settings.vehicleId });
}

export function organisationArchived(organisationId: string): void {
  const settings = getAutoTrackingSettings();
  const isFixed = settings.organisationId === organisationId;
  saveAutoTrackingSettings({ ...settings, organisationId: isFixed ? null : settings.organisationId });
}
