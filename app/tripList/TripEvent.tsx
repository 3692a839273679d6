import { StyleSheet, View } from 'react-native';
import { dateToTimeDisplayPieces } from '../localization/dateFormats';
import { Color } from '../ui/colors';
import { getTextFactor } from '../ui/fontScaling';
import { scale } from '../ui/scale';
import { LineHeight, Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import { getLocationLines, type LocationTexts } from './locationLines';
import { getAddressLines, getLocationHeight } from './tripRowSizes';

interface TripEventProps extends LocationTexts {
  time?: Date | null;
  /** Set for the stop, because the dotted line leads only from the start to the stop. */
  hideDots?: boolean;
}

/** When and where a trip began or ended. */
export function TripEvent({ time, hideDots, ...location }: TripEventProps) {
  const [hour, dayPeriod] = dateToTimeDisplayPieces(time);
  const factor = getTextFactor();
  const markerTop = (LineHeight.h20 * factor - MARKER_SIZE) / 2;
  return (
    <View style={[styles.row, { height: getLocationHeight() }]}>
      <View style={{ width: scale(TIME_WIDTH) * factor }}>
        <Text size="caption" align="end" text={hour} numberOfLines={1} style={styles.time} />
        {dayPeriod && <Text size="label" type="placeholder" align="end" text={dayPeriod} numberOfLines={1} />}
      </View>
      <View style={styles.markers}>
        {!hideDots && <View style={[styles.dots, { top: markerTop + MARKER_SIZE + 2, bottom: 2 - markerTop }]} />}
        <View style={[styles.marker, { marginTop: markerTop }, hideDots && styles.stop]} />
      </View>
      <TripLocation {...location} />
    </View>
  );
}

function TripLocation(location: LocationTexts) {
  const { first, second } = getLocationLines(location);
  const isKnown = second !== undefined;
  return (
    <View style={styles.location}>
      <Text
        size={isKnown ? 'body' : 'caption'}
        type={isKnown ? 'onBackground' : 'placeholder'}
        text={first}
        numberOfLines={isKnown ? 1 : getAddressLines()}
        style={!isKnown && styles.alone}
      />
      {second !== undefined && (
        <Text size="caption" type="placeholder" text={second} numberOfLines={getAddressLines()} />
      )}
    </View>
  );
}

const TIME_WIDTH = 34;
const MARKER_SIZE = scale(8);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', paddingLeft: Spacing.s03 },
  time: { lineHeight: LineHeight.h20, fontVariant: ['tabular-nums'] },
  markers: { width: scale(34), alignItems: 'center' },
  marker: {
    width: MARKER_SIZE,
    height: MARKER_SIZE,
    borderRadius: MARKER_SIZE / 2,
    borderWidth: scale(2),
    borderColor: Color.interactiveAccent,
  },
  stop: { backgroundColor: Color.interactiveAccent },
  dots: {
    position: 'absolute',
    width: 1,
    borderWidth: 1,
    borderRadius: 1,
    borderStyle: 'dashed',
    borderColor: Color.borderControl,
  },
  location: { flex: 1, paddingRight: Spacing.s05 },
  alone: { lineHeight: LineHeight.h20 },
});
