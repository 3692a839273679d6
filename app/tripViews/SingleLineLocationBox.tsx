import { StyleSheet, View } from 'react-native';
import { t } from '../localization/translations';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import type { LocationBoxProps } from './LocationBox';
import { LocationIcon } from './LocationIcon';

export function SingleLineLocationBox({ isStart, tripIsActive, location, placeholder }: LocationBoxProps) {
  return (
    <View style={styles.line}>
      <LocationIcon isStart={isStart} tripIsActive={tripIsActive} />
      <Text ellipsis text={location?.name || placeholder || t('locations.unknown_location')} style={styles.text} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.s04 },
  text: { flex: 1 },
});
