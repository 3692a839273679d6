import { StyleSheet, View } from 'react-native';
import { Color } from '../ui/colors';
import { hasLargeText } from '../ui/fontScaling';
import { CornerRadius, Spacing } from '../ui/sizes';
import { DateAndTime } from './DateAndTime';
import type { LocationBoxProps } from './LocationBox';
import { LocationIcon } from './LocationIcon';
import { NameAndAddress } from './NameAndAddress';

export function TripDetailLocationBox(props: LocationBoxProps) {
  const { isStart, location, placeholder, date, tripIsActive, onDateTimePress } = props;
  // With large text, the place and the time don't fit side by side.
  const isStacked = hasLargeText();
  return (
    <View style={styles.box}>
      <LocationIcon isStart={isStart} tripIsActive={tripIsActive} />
      <View style={[styles.content, isStacked ? styles.stacked : styles.sideBySide]}>
        <NameAndAddress {...props} />
        {(isStart || location || placeholder) && (
          <>
            {!isStacked && <View style={styles.divider} />}
            <DateAndTime
              isStart={isStart}
              date={date}
              tripIsActive={tripIsActive}
              isStacked={isStacked}
              onDateTimePress={onDateTimePress}
            />
          </>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.s04,
    paddingVertical: Spacing.s02,
    paddingHorizontal: Spacing.s04,
    borderRadius: CornerRadius.default,
    backgroundColor: Color.backgroundElevated,
  },
  content: { flex: 1 },
  sideBySide: { flexDirection: 'row', alignItems: 'center' },
  stacked: { paddingVertical: Spacing.s03 },
  divider: { width: 1, alignSelf: 'stretch', marginVertical: Spacing.s03, backgroundColor: Color.borderNeutral },
});
