import { Icon } from '../images/icons';
import { CircleImage } from '../ui/CircleImage';
import { Color, DEPRECATED_Opacity } from '../ui/colors';
import { scale } from '../ui/scale';

// The shapes that mark both ends on the map.
const START = 'M12 6a6 6 0 1 1 0 12 6 6 0 0 1 0-12z';
const SIZE = { circleSize: scale(32), imageSize: scale(18), borderWidth: 1 };

/** Faded for a place that a trip has not come to yet. */
export function LocationIcon({ isStart, tripIsActive }: { isStart: boolean; tripIsActive?: boolean }) {
  return (
    <CircleImage
      imageSource={isStart ? START : Icon.pin}
      size={SIZE}
      color={Color.interactiveSecondary}
      border
      borderColor={Color.borderNeutral}
      marginStyle={!isStart && tripIsActive && { opacity: DEPRECATED_Opacity.DEPRECATED_inProgress }}
    />
  );
}
