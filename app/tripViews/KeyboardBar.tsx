import { StyleSheet, View } from 'react-native';
import { t } from '../localization/translations';
import { KeyboardAccessory } from '../platform/KeyboardAccessory';
import { keyboard } from '../platform/keyboard';
import { Color } from '../ui/colors';
import { LinkButton } from '../ui/LinkButton';
import { Spacing } from '../ui/sizes';

export const KEYBOARD_BAR_ID = 'uniqueID';

/**
 * A bar with a button that closes the keyboard. For a field with several lines, the keyboard itself has no such key.
 */
export function KeyboardBar() {
  return (
    <KeyboardAccessory id={KEYBOARD_BAR_ID}>
      <View style={styles.bar}>
        <LinkButton text={t('buttons.done')} size="subtitle" onPress={() => keyboard().dismiss()} />
      </View>
    </KeyboardAccessory>
  );
}

const styles = StyleSheet.create({
  bar: { alignItems: 'flex-end', padding: Spacing.s04, backgroundColor: Color.backgroundNeutral },
});
