import { Pressable, StyleSheet } from 'react-native';
import { DateFormat, getDateFormatted } from '../localization/dateFormats';
import { DEPRECATED_Opacity } from '../ui/colors';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import type { LocationBoxProps } from './LocationBox';

interface DateAndTimeProps extends Pick<LocationBoxProps, 'date' | 'tripIsActive' | 'onDateTimePress'> {
  timeOnly?: boolean;
  /** It stands below the place. */
  isStacked?: boolean;
}

/** When the trip was at a place, which the person can press to correct it. */
export function DateAndTime({ date, tripIsActive, timeOnly = false, isStacked, onDateTimePress }: DateAndTimeProps) {
  const shown = tripIsActive ? undefined : date;
  return (
    <Pressable
      role={onDateTimePress && 'button'}
      disabled={!onDateTimePress}
      onPress={onDateTimePress}
      testID="trip-change-datetime-button-testID"
      style={({ pressed }) => [styles.area, isStacked && styles.stacked, pressed && styles.pressed]}
    >
      {!timeOnly && <Line text={(shown && getDateFormatted(shown, DateFormat.ShortReadableDate)) ?? '...'} />}
      <Line text={(shown && getDateFormatted(shown, DateFormat.Time)) ?? ''} />
    </Pressable>
  );
}

const Line = ({ text }: { text: string }) => (
  <Text size="caption" type="onSecondary" align="end" ellipsis text={text} style={styles.line} />
);

const styles = StyleSheet.create({
  area: { alignSelf: 'stretch', justifyContent: 'center', minHeight: 44, minWidth: 44, paddingLeft: Spacing.s04 },
  stacked: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-start',
    alignItems: 'center',
    columnGap: Spacing.s03,
    paddingLeft: 0,
  },
  pressed: { opacity: DEPRECATED_Opacity.DEPRECATED_overlay },
  line: { fontVariant: ['tabular-nums'] },
});
