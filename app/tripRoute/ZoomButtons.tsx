import { StyleSheet, View } from 'react-native';
import { Icon } from '../images/icons';
import { t } from '../localization/translations';
import type { MapArea } from '../platform/mapView.types';
import { MapButton } from '../ui/MapButton';
import { Spacing } from '../ui/sizes';

interface ZoomButtonsProps {
  /** What the map shows. */
  area: MapArea;
  onChange: (area: MapArea) => void;
}

/** For a map on which one finger has something else to do. */
export function ZoomButtons({ area, onChange }: ZoomButtonsProps) {
  const zoom = (factor: number) =>
    onChange({
      ...area,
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
