import { StyleSheet, View } from 'react-native';
import { Color } from '../ui/colors';
import { CornerRadius, Spacing } from '../ui/sizes';
import { DateAndTime } from './DateAndTime';
import type { LocationBoxProps } from './LocationBox';
import { LocationIcon } from './LocationIcon';
import { NameAndAddress } from './NameAndAddress';

export function TripDetailLocationBox(props: LocationBoxProps) {
  const { isStart, location, placeholder, date, tripIsActive, onDateTimePress } = props;
  return (
    <View style={styles.box}>
      <LocationIcon isStart={isStart} tripIsActive={tripIsActive} />
      <NameAndAddress {...props} />
      {(isStart || location || placeholder) && (
        <>
          <View style={styles.divider} />
          <DateAndTime date={date} tripIsActive={tripIsActive} onDateTimePress={onDateTimePress} />
        </>
      )}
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
  divider: { width: 1, alignSelf: 'stretch', marginVertical: Spacing.s03, backgroundColor: Color.borderNeutral },
});
