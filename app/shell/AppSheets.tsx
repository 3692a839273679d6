import { type ComponentType, useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { logError, logRecoverableException } from '../foundation/log';
import { isSheetOpen, type SheetName } from '../store/slices/sheetsSlice';

interface SheetRow {
  name: SheetName;
  /** The component asks `isSheetOpen` by itself, and stays once it was open, so that it can slide away. */
  load: () => Promise<ComponentType>;
}

/** Every sheet that can open above any screen of a signed-in person. Actions of the store open and close them. */
const APP_SHEETS: readonly SheetRow[] = [
  {
    name: 'pauseAutoTracking',
    load: async () => (await import('../home/PauseAutoTrackingSheetContainer')).PauseAutoTrackingSheetContainer,
  },
  {
    name: 'appReview',
    load: async () => (await import('../feedback/AppReviewSheetContainer')).AppReviewSheetContainer,
  },
  { name: 'splitTrip', load: async () => (await import('../tripRoute/SplitTripContainer')).SplitTripContainer },
  {
    name: 'tags',
    load: async () => (await import('../tags/TripTagsModal')).TripTagsModalContainer,
  },
  {
    name: 'month',
    load: async () => (await import('../tripList/PeriodSelectionContainer')).PeriodSelectionContainer,
  },
  {
    name: 'tripListFilter',
    load: async () => (await import('../tripList/TripListFilterContainer')).TripListFilterContainer,
  },
  {
    name: 'odometerReading',
    load: async () => (await import('../recording/OdometerReadingModalContainer')).OdometerReadingModalContainer,
  },
  {
    name: 'workHours',
    load: async () => (await import('../settings/workHours/WorkHoursContainer')).WorkHoursContainer,
  },
  {
    name: 'workHoursPromotion',
    load: async () => (await import('../recording/WorkHoursPromotionSheetContainer')).WorkHoursPromotionSheetContainer,
  },
];

/** Fetches their code, so that they open at once. */
export function preloadSheets(names: readonly SheetName[]): void {
  for (const { name, load } of APP_SHEETS) {
    if (names.includes(name)) {
      load().catch((error) => logRecoverableException(error, `AppSheets # preloadSheets ${name}`));
    }
  }
}

export const AppSheets = () => APP_SHEETS.map((row) => <AppSheet key={row.name} {...row} />);

function AppSheet({ name, load }: SheetRow) {
  const isOpen = useSelector(isSheetOpen(name));
  const [Sheet, setSheet] = useState<ComponentType>();
  useEffect(() => {
    if (isOpen && !Sheet) {
      load()
        .then((component) => setSheet(() => component))
        .catch((error) => logError(error, `AppSheets # ${name}`));
    }
  }, [isOpen, Sheet, load, name]);
  return Sheet ? <Sheet /> : null;
}
