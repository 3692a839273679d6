import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { appState } from '../../platform/appState';
import type { SheetHandle } from '../../ui/BottomSheet';
import { useBackPress } from '../../ui/useBackPress';

interface RecordFormOptions<Field extends string> {
  /** What the record holds now. */
  stored: Record<Field | 'name', string>;
  save: (values: Record<Field | 'name', string>) => void;
  hasTrips: () => boolean;
  goBack: () => void;
}

/**
 * Texts of a vehicle or workplace, stored as soon as the person leaves a field. Only the new name of a record with trips
 * waits until the screen is left: then `warning` asks whether this is still the same vehicle or workplace.
 */
export function useRecordForm<Field extends string>({ stored, save, hasTrips, goBack }: RecordFormOptions<Field>) {
  type Values = Record<Field | 'name', string>;
  const [edits, setEdits] = useState<Partial<Values>>({});
  const warning = useRef<SheetHandle>(null);
  const values: Values = { ...stored, ...edits };
  const hasName = values.name.trim() !== '';

  const saveNow = (isRenamingSure = false) => {
    const isNameReady = hasName && (isRenamingSure || values.name === stored.name || !hasTrips());
    save(isNameReady ? values : { ...values, name: stored.name });
    // The record has the rest now, and may get other texts from another phone.
    setEdits(({ name }) => (isNameReady || name === undefined ? {} : { name }) as Partial<Values>);
  };

  useBackPress(() => {
    saveNow();
    if (hasName && values.name !== stored.name && hasTrips()) {
      warning.current?.show();
    } else {
      goBack();
    }
  });

  const saveUnasked = useEffectEvent(() => saveNow());
  // The phone may end the app at any time once it lies in the background.
  useEffect(() => appState().addListener((state) => state !== 'active' && saveUnasked()), []);

  return {
    values,
    isNameMissing: !hasName,
    warning,
    change: (field: Field | 'name') => (text: string) => setEdits((former) => ({ ...former, [field]: text })),
    saveNow,
  };
}
