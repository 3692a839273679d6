import { StyleSheet, View } from 'react-native';
import type { AutoTrackingMethod } from '../../database/autoTrackingSettings';
import { hasDeviceForMonitoring } from '../../domain/beaconDevices';
import { t } from '../../localization/translations';
import { Color } from '../../ui/colors';
import { SectionView } from '../../ui/SectionView';
import { Switch } from '../../ui/Switch';
import { Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';

interface AutoTrackingMethodSelectorProps {
  method: AutoTrackingMethod;
  onMethodChanged: (method: AutoTrackingMethod) => void;
}

/** One method at most: switching one on switches the other off. */
export function AutoTrackingMethodSelector({ method, onMethodChanged }: AutoTrackingMethodSelectorProps) {
  const renderMethod = (name: 'motion' | 'beacon', title: string, text: string) => (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text emphasis text={title} />
        <Text size="caption" type="onSecondary" text={text} />
      </View>
      <Switch label={title} value={method === name} onValueChange={(isOn) => onMethodChanged(isOn ? name : 'none')} />
    </View>
  );
  return (
    <>
      {renderMethod('motion', t('settings.auto_tracking.motion_title'), t('settings.auto_tracking.motion_text'))}
      {/* Without a beacon there is nothing to notice. */}
      {hasDeviceForMonitoring() && (
        <>
          <SectionView.Divider />
          {renderMethod('beacon', t('settings.auto_tracking.ibeacon_title'), t('settings.auto_tracking.ibeacon_text'))}
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.s05,
    padding: Spacing.s05,
    backgroundColor: Color.backgroundElevated,
  },
  texts: { flex: 1, gap: Spacing.s02 },
});
