import { useIsFocused } from '@react-navigation/native';
import { Fragment, useEffect, useRef } from 'react';
import { useSelector } from 'react-redux';
import { t } from '../localization/translations';
import { AppMessageAlert } from '../messages/AppMessageAlert';
import { hardwareBackActionTypes } from '../navigation/routeNames';
import { TabBarEvents } from '../navigation/tabBarEvents';
import { navigateToHomeTab } from '../navigation/tabs';
import type { StoreState } from '../store/rootReducer';
import type { ScrollHandle } from '../ui/AutoEnableScrollView';
import { getItemCountDisplayString } from '../ui/countTexts';
import { HandleHardwareButton } from '../ui/HandleHardwareButton';
import { SectionView } from '../ui/SectionView';
import { SettingsButton } from './SettingsButton';
import { SettingsFooter } from './SettingsFooter';
import { getSettingsSections, openSettingsRow } from './settingsRows';

export function SettingsContainer() {
  const page = useRef<ScrollHandle>(null);
  // Both hooks redraw the numbers of records, because the user or a sync may have added some.
  useIsFocused();
  useSelector(({ auth }: StoreState) => auth.user?.lastSyncTime);
  useEffect(() => {
    const scrollToTop = () => page.current?.scrollToTop();
    TabBarEvents.addSettingsTabRefreshListener(scrollToTop);
    return () => TabBarEvents.removeSettingsTabRefreshListener(scrollToTop);
  }, []);
  return (
    <>
      <HandleHardwareButton type={hardwareBackActionTypes.HARDWARE_BACK_CALLBACK} callback={navigateToHomeTab} />
      <SectionView ref={page}>
        <AppMessageAlert />
        {getSettingsSections().map(({ title, rows }) => (
          <SectionView.Section key={title} title={t(title)}>
            {rows.map((row, index) => (
              <Fragment key={row.testID}>
                {index > 0 && <SectionView.Divider />}
                <SettingsButton
                  text={t(row.text)}
                  icon={row.icon}
                  textRight={getItemCountDisplayString(row.getCount?.(), row.max ?? 9)}
                  onPress={() => openSettingsRow(row)}
                  testID={row.testID}
                />
              </Fragment>
            ))}
          </SectionView.Section>
        ))}
        <SettingsFooter />
      </SectionView>
    </>
  );
}
