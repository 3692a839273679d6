import { type ComponentType, useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { PermissionKind } from '../foundation/enumerations';
import { logError } from '../foundation/log';
import type { StoreState } from '../store/rootReducer';
import { isSheetOpen, type SheetName } from '../store/slices/sheetsSlice';

interface SheetRow {
  name: SheetName;
  /** The component asks `isSheetOpen` by itself, and stays once it was open, so that it can slide away. */
  load: () => Promise<ComponentType>;
}

/** Every sheet that can open above any screen of a signed-in person. Actions of the store open and close them. */
const APP_SHEETS: readonly SheetRow[] = [
  { name: 'pauseAutoTracking', load: async () => (await import('./signedInScreens')).PauseAutoTrackingSheetContainer },
  { name: 'appReview', load: async () => (await import('./signedInScreens')).AppReviewSheetContainer },
  { name: 'splitTrip', load: async () => (await import('./signedInScreens')).SplitTripContainer },
  { name: 'tags', load: async () => (await import('./signedInScreens')).TripTagsModalContainer },
  { name: 'month', load: async () => (await import('./signedInScreens')).PeriodSelectionContainer },
  { name: 'tripListFilter', load: async () => (await import('./signedInScreens')).TripListFilterContainer },
  { name: 'odometerReading', load: async () => (await import('./signedInScreens')).OdometerReadingModalContainer },
  { name: 'workHours', load: async () => (await import('./signedInScreens')).WorkHoursContainer },
  {
    name: 'workHoursPromotion',
    load: async () => (await import('./signedInScreens')).WorkHoursPromotionSheetContainer,
  },
];

export const AppSheets = () => APP_SHEETS.map((row) => <AppSheet key={row.name} {...row} />);

function AppSheet({ name, load }: SheetRow) {
  const Sheet = useComponent(load, useSelector(isSheetOpen(name)));
  return Sheet ? <Sheet /> : null;
}

const PERMISSION_KINDS: readonly unknown[] = Object.values(PermissionKind);
const loadPermissionSheets = async () => (await import('./signedInScreens')).PermissionSheets;

/** Those that ask for a permission. The control flow opens them above any screen. */
export function LazyPermissionSheets() {
  const isAsked = useSelector(({ sheets }: StoreState) => PERMISSION_KINDS.includes(sheets.openSheet));
  const Sheets = useComponent(loadPermissionSheets, isAsked);
  return Sheets ? <Sheets /> : null;
}

/** Nothing until it is first wanted and there. */
function useComponent(load: () => Promise<ComponentType>, isWanted: boolean): ComponentType | undefined {
  const [component, setComponent] = useState<ComponentType>();
  useEffect(() => {
    if (isWanted && !component) {
      load()
        .then((loaded) => setComponent(() => loaded))
        .catch((error) => logError(error, 'AppSheets # load'));
    }
  }, [isWanted, component, load]);
  return component;
}
