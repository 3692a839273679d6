import { View } from 'react-native';
import { BackButton } from '../../app/ui/BackButton';
import { Color } from '../../app/ui/colors';
import { FormField } from '../../app/ui/FormField';
import { Header, HeaderEmptySpaceView } from '../../app/ui/Header';
import { HeaderDropdownButton } from '../../app/ui/HeaderDropdownButton';
import { HeaderIconButton } from '../../app/ui/HeaderIconButton';
import { PageModal } from '../../app/ui/PageModal';
import { ScreenView } from '../../app/ui/ScreenView';
import { Spacing } from '../../app/ui/sizes';
import { Text } from '../../app/ui/Text';
import { WebViewNavigationItems } from '../../app/ui/WebViewNavigationItems';

const ignore = () => {};
const back = () => <BackButton onBackPress={ignore} />;

export const headers = {
  headers: {
    bars: (
      <View style={{ gap: Spacing.s05, marginHorizontal: -Spacing.s05 }}>
        <Header title="Settings" left={HeaderEmptySpaceView} right={HeaderEmptySpaceView} />
        <Header title="Vehicles" left={back} right={() => <HeaderIconButton type="add" onPress={ignore} />} />
        <Header
          title="A title that is longer than its place between the buttons"
          left={back}
          right={HeaderEmptySpaceView}
        />
        <Header title="With a disabled button" left={back} right={() => <HeaderIconButton type="filter" disabled />} />
        <Header title="Back and text" left={() => <BackButton onBackPress={ignore} text="Trips" />} />
        <Header
          title="Reports"
          right={() => (
            <WebViewNavigationItems
              navigationItems={[
                { key: 'a', icon: 'download' },
                { key: 'b', icon: 'unknown' },
                { key: 'c', icon: 'more', items: [] },
              ]}
              customHeaderItemPress={ignore}
              dropdownMenuIconPress={ignore}
            />
          )}
        />
        <Header titleComponent={() => <HeaderDropdownButton text="Blue van" onPress={ignore} />} />
      </View>
    ),
    'in a screen': (
      <View style={{ height: 240 }}>
        <ScreenView type="primary" stickyChildren={<Text text="Stays in place" />}>
          {Array.from({ length: 12 }, (_, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines without a name
            <Text key={index} text={`Line ${index + 1}`} style={{ backgroundColor: Color.backgroundElevated }} />
          ))}
        </ScreenView>
      </View>
    ),
  },
  'page-modal': {
    modal: (
      <PageModal
        visible
        title="Odometer reading"
        onTopLeftButtonPress={ignore}
        onTopRightButtonPress={ignore}
        topRightButtonText="Save"
      >
        <View style={{ alignSelf: 'stretch', padding: Spacing.s05 }}>
          <FormField labelText="Kilometres" value="12 345" />
        </View>
      </PageModal>
    ),
  },
};
