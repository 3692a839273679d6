import { backgroundTasks } from '../../app/platform/backgroundTasks';
import { locationSdk } from '../../app/platform/locationSdk';
import { nativeTracking } from '../../app/platform/nativeTracking';

/* What the journeys of a recording do inside a tab. */

let told = 0;
backgroundTasks().register('HeadlessMessageTask', async ({ native_tracking_module_event }) => {
  told += native_tracking_module_event === 'locationUpdate' ? 1 : 0;
});

export async function startRecording(): Promise<void> {
  await nativeTracking().setLocationMonitoringStatus(true);
  await locationSdk().start();
}

/** The latitudes of all that is stored, and how many of them this page was told of. */
export async function getRecorded(): Promise<{ latitudes: number[]; told: number }> {
  const locations = await locationSdk().getLocations();
  return { latitudes: locations.map(({ coords }) => coords.latitude), told };
}
