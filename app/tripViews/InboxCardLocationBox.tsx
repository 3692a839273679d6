import { StyleSheet, View } from 'react-native';
import { Color } from '../ui/colors';
import { CornerRadius, Spacing } from '../ui/sizes';
import { DateAndTime } from './DateAndTime';
import type { LocationBoxProps } from './LocationBox';
import { LocationIcon } from './LocationIcon';
import { NameAndAddress } from './NameAndAddress';

/** The box of the start and the one of the stop below it read as one. */
export function InboxCardLocationBox(props: LocationBoxProps) {
  const { isStart, date, tripIsActive, onDateTimePress } = props;
  return (
    <View style={[styles.box, isStart ? styles.start : styles.stop]}>
      <LocationIcon isStart={isStart} tripIsActive={tripIsActive} />
      <NameAndAddress {...props} isInInbox />
      <View style={styles.separator} />
      <DateAndTime date={date} tripIsActive={tripIsActive} timeOnly onDateTimePress={onDateTimePress} />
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
    borderWidth: 1,
    borderColor: Color.borderNeutral,
  },
  start: {
    borderTopLeftRadius: CornerRadius.default,
    borderTopRightRadius: CornerRadius.default,
    borderBottomWidth: 0,
  },
  stop: {
    borderBottomLeftRadius: CornerRadius.default,
    borderBottomRightRadius: CornerRadius.default,
    marginBottom: Spacing.s03,
  },
  separator: { width: 1, alignSelf: 'stretch', backgroundColor: Color.borderNeutral },
});
