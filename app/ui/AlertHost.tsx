import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isAndroid } from '../foundation/platformFacts';
import { t } from '../localization/translations';
import { alerts } from '../platform/alerts';
import type { AlertButton, AlertContent } from '../platform/alerts.types';
import { Button } from './Button';
import { ButtonRow } from './ButtonRow';
import { Color } from './colors';
import { shieldBelow } from './DoublePressShield';
import { FittingScrollView } from './FittingScrollView';
import { Headline } from './Headline';
import { Overlay } from './Overlay';
import { CornerRadius, Spacing } from './sizes';
import { Text } from './Text';

/** Draws the system's alerts where the system has none. They come one after the other, the oldest first. */
export function AlertHost() {
  const [open, setOpen] = useState<readonly AlertContent[]>([]);
  const [closedCount, setClosedCount] = useState(0);
  const current = open[0];

  useEffect(() => {
    // An iPhone tells of the answer only once its alert is gone: whatever is pressed by then is meant.
    const onAnswer = isAndroid() ? shieldBelow : undefined;
    return alerts().setHost((alert) => setOpen((others) => [...others, alert]), onAnswer);
  }, []);

  const press = (button: AlertButton) => {
    setOpen((others) => others.slice(1));
    setClosedCount((count) => count + 1);
    button.onPress?.();
  };
  return (
    // A window of its own for each, which takes the focus.
    <Overlay
      key={closedCount}
      visible={current !== undefined}
      animationType="none"
      // Screen readers say it before the button that has the focus.
      label={[current?.title, current?.message].filter(Boolean).join(' ')}
    >
      {current && <AlertCard {...current} onPress={press} />}
    </Overlay>
  );
}

function AlertCard({ title, message, buttons, onPress }: AlertContent & { onPress: (button: AlertButton) => void }) {
  const shown = arrange(buttons?.length ? buttons : [{ text: t('buttons.ok') }]);
  const goingOn = shown.filter(({ style }) => style !== 'cancel');
  const Buttons = shown.length === 2 ? ButtonRow : View;
  const mainButton = shown.length > 2 ? goingOn[0] : goingOn.at(-1);
  return (
    <View style={styles.card} role="alertdialog" aria-label={title}>
      <FittingScrollView share={0.5}>
        <Headline size={5} text={title} />
        {message !== undefined && message !== '' && (
          <Text type="onSecondary" text={message} marginStyle={styles.message} />
        )}
      </FittingScrollView>
      <Buttons style={styles.buttons}>
        {shown.map((button) => (
          <Button
            key={button.text}
            type={getButtonType(button, button === mainButton)}
            text={button.text}
            marginStyle={shown.length === 2 && styles.asHighAsOther}
            onPress={() => onPress(button)}
          />
        ))}
      </Buttons>
    </View>
  );
}

/** Two stand side by side, and the second one goes on. More stand below each other, and the first one goes on. */
function arrange(buttons: readonly AlertButton[]): readonly AlertButton[] {
  // Android phones take the button that goes on as the last one.
  return buttons.length > 2 && isAndroid() ? [...buttons].reverse() : buttons;
}

function getButtonType({ style }: AlertButton, isMain: boolean) {
  if (style === 'destructive') {
    return 'danger';
  }
  return isMain ? 'primary' : 'secondary';
}

const styles = StyleSheet.create({
  card: {
    marginHorizontal: Spacing.s06,
    padding: Spacing.s06,
    gap: Spacing.s04,
    borderRadius: CornerRadius.large,
    backgroundColor: Color.backgroundElevated,
  },
  message: { marginTop: Spacing.s04 },
  buttons: { gap: Spacing.s04, marginTop: Spacing.s03 },
  asHighAsOther: { flexGrow: 1 },
});
