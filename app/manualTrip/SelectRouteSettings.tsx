import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RouteFeature } from '../domain/directions';
import { type TranslationKey, t } from '../localization/translations';
import { ActionSheetContent } from '../ui/ActionSheetContent';
import { Button } from '../ui/Button';
import { Switch } from '../ui/Switch';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';

interface SelectRouteSettingsProps {
  routeSettings: readonly RouteFeature[];
  onClose: () => void;
  onRouteSettingsChange: (settings: RouteFeature[]) => void;
}

const FEATURES: readonly [RouteFeature, TranslationKey][] = [
  ['ferries', 'trips.manual.route_settings_ferries'],
  ['tolls', 'trips.manual.route_settings_tolls'],
  ['highways', 'trips.manual.route_settings_highways'],
];

/** Lets the user choose what routes should avoid. Each time the sheet opens, it starts with the current settings. */
export function SelectRouteSettings({ routeSettings, onClose, onRouteSettingsChange }: SelectRouteSettingsProps) {
  const [settings, setSettings] = useState(routeSettings);
  return (
    <ActionSheetContent
      headline={t('trips.manual.route_settings_title')}
      onClose={onClose}
      actions={[
        <Button
          key="apply"
          size="large"
          text={t('buttons.apply')}
          onPress={() => onRouteSettingsChange([...settings])}
        />,
      ]}
    >
      {FEATURES.map(([feature, label]) => (
        <View key={feature} style={styles.row}>
          <Text text={t(label)} style={styles.label} />
          <Switch
            label={t(label)}
            value={settings.includes(feature)}
            onValueChange={(isAvoided) =>
              setSettings([...settings.filter((other) => other !== feature), ...(isAvoided ? [feature] : [])])
            }
          />
        </View>
      ))}
    </ActionSheetContent>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 48, gap: Spacing.s04 },
  label: { flex: 1 },
});
