import { useEffect, useState } from 'react';
import { Icon } from '../images/icons';
import { t } from '../localization/translations';
import { appState } from '../platform/appState';
import { logButtonPressedEvent } from '../telemetry/analytics';
import { saveNoteLater, saveNoteNow } from '../tripViews/pendingNote';
import { TripNoteModal } from '../tripViews/TripNoteModal';
import { TripPropertyButton } from '../tripViews/TripPropertyButton';

interface TripCardNoteProps {
  tripId: string;
  comment: string;
  setNote: (text: string) => void;
  /** Told when the page of the note opens, and when it closes. */
  onWriting: (isWriting: boolean) => void;
}

/** The note is saved while the person writes, and at once when they close the page or leave the app. */
export function TripCardNote({ tripId, comment, setNote, onWriting }: TripCardNoteProps) {
  /** What is being written. */
  const [text, setText] = useState<string>();
  const isOpen = text !== undefined;
  useEffect(() => {
    if (isOpen) {
      onWriting(true);
      const stop = appState().addListener((state) => state !== 'active' && saveNoteNow());
      return () => {
        stop();
        saveNoteNow();
        onWriting(false);
      };
    }
  }, [isOpen, onWriting]);

  const close = () => {
    if (isOpen) {
      // Before the card is drawn again.
      saveNoteNow();
      setText(undefined);
      logButtonPressedEvent('close_note_modal', 'trip_inbox');
    }
  };
  return (
    <>
      <TripPropertyButton
        context="card"
        icon={Icon.note}
        text={(text ?? comment) || t('trips.detail.write_note')}
        onPress={() => {
          setText(comment);
          logButtonPressedEvent('open_note_modal', 'trip_inbox');
        }}
        setTestID={`trip-card-write-note-button-${tripId}-testID`}
      />
      <TripNoteModal
        visible={isOpen}
        note={text}
        onChangeText={(newText) => {
          // A page that slides away still holds the focus: what is typed by then belongs to the next screen.
          if (isOpen) {
            setText(newText);
            saveNoteLater(() => setNote(newText));
          }
        }}
        onClose={close}
      />
    </>
  );
}
