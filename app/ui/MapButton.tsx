import { Color } from './colors';
import { IconButton } from './IconButton';
import { CornerRadius } from './sizes';

interface MapButtonProps {
  label: string;
  icon: string;
  onPress: () => void;
}

/** Round and dark, so that it stands out from any map. */
export const MapButton = (props: MapButtonProps) => (
  <IconButton
    {...props}
    hideBorder
    tintColor={Color.interactiveContrast}
    backgroundColor={Color.interactiveAccent}
    sizeStyle={SIZE}
  />
);

const SIZE = { width: 44, height: 44, borderRadius: CornerRadius.pill };
