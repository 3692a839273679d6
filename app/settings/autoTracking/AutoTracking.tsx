import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { toggleAutoTrackingMethod } from '../../autotracking/autoTrackingToggle';
import type { AutoTrackingMethod } from '../../database/autoTrackingSettings';
import { logError } from '../../foundation/log';
import { t } from '../../localization/translations';
import { setAutoTrackingPrefsShown } from '../../store/controlActions';
import type { Dispatch } from '../../store/dispatch';
import { TrackingHealthIndicatorContainer } from '../../trackingHealth/TrackingHealthIndicatorContainer';
import { SectionView } from '../../ui/SectionView';
import { useRunOnce } from '../../ui/useRunOnce';
import { AutoTrackingMethodSelector } from './AutoTrackingMethodSelector';
import { useAutoTrackingMethod } from './useAutoTrackingMethod';

/** How the phone notices trips. */
export function AutoTrackingContainer() {
  const dispatch = useDispatch<Dispatch>();
  const method = useAutoTrackingMethod();
  useRunOnce(() => dispatch(setAutoTrackingPrefsShown(true)));
  const change = (newMethod: AutoTrackingMethod) => {
    toggleAutoTrackingMethod(newMethod).catch((error) => logError(error, 'autoTracking # onMethodChanged'));
  };
  return (
    <View style={styles.screen}>
      <SectionView header={<TrackingHealthIndicatorContainer context="auto_tracking_config" />}>
        <SectionView.Section title={t('settings.auto_tracking.method_header')}>
          <AutoTrackingMethodSelector method={method} onMethodChanged={change} />
        </SectionView.Section>
      </SectionView>
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
