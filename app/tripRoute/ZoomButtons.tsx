import { StyleSheet, View } from 'react-native';
import { Icon } from '../images/icons';
import { t } from '../localization/translations';
import type { MapArea, MapPosition } from '../platform/mapView.types';
import { MapButton } from '../ui/MapButton';
import { Spacing } from '../ui/sizes';

interface ZoomButtonsProps {
  /** What the map shows. */
  area: MapArea;
  /** The position that stays where it is on the screen. By default, the middle of the map. */
  middle?: MapPosition;
  onChange: (area: MapArea) => void;
}

/** For maps that don't always move when the user drags them. */
export function ZoomButtons({ area, middle = area, onChange }: ZoomButtonsProps) {
  const zoom = (factor: number) =>
    onChange({
      latitude: middle.latitude + (area.latitude - middle.latitude) * factor,
      longitude: middle.longitude + (area.longitude - middle.longitude) * factor,
      latitudeDelta: Math.min(area.latitudeDelta * factor, 120),
      longitudeDelta: Math.min(area.longitudeDelta * factor, 360),
    });
  return (
    <View style={styles.buttons}>
      <MapButton label={t('accessibility.zoom_in')} icon={Icon.add} onPress={() => zoom(0.5)} />
      <MapButton label={t('accessibility.zoom_out')} icon={Icon.remove} onPress={() => zoom(2)} />
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { gap: Spacing.s03 } });
