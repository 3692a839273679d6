import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import type { Dispatch } from '../store/dispatch';
import { HeaderIconButton } from './HeaderIconButton';
import { isHeaderIconButtonType } from './headerIcons';
import { LinkButton } from './LinkButton';
import { Spacing } from './sizes';

/** What a web page of the server puts into the header. */
export interface NavigationItem {
  key: string;
  icon?: string;
  /** Shown where there is no icon. */
  label?: string;
  /** What a menu below the icon offers. */
  items?: readonly NavigationItem[];
}

interface WebViewNavigationItemsProps {
  navigationItems: readonly NavigationItem[];
  customHeaderItemPress: (item: NavigationItem) => void;
  dropdownMenuIconPress: (pressIndex: number) => void;
}

export function WebViewNavigationItems({
  navigationItems,
  customHeaderItemPress,
  dropdownMenuIconPress,
}: WebViewNavigationItemsProps) {
  // The screens count their menus from 1, and a plain item stands for the 0 before them.
  const offset = navigationItems.every(({ items }) => items) ? 1 : 0;
  return (
    <View style={styles.row}>
      {navigationItems.map((item, index) => {
        if (item.icon) {
          // A page newer than the app may name an icon that the app lacks.
          return isHeaderIconButtonType(item.icon) ? (
            <HeaderIconButton
              key={item.key}
              type={item.icon}
              hasItemToTheRight={index < navigationItems.length - 1}
              onPress={() => (item.items ? dropdownMenuIconPress(index + offset) : customHeaderItemPress(item))}
            />
          ) : null;
        }
        return item.label ? (
          <LinkButton
            key={item.key}
            text={item.label}
            type="interactivePrimary"
            size="subtitle"
            marginStyle={styles.label}
            onPress={() => customHeaderItemPress(item)}
          />
        ) : null;
      })}
    </View>
  );
}

/** Tells the screen of the web page by way of the store. */
export function WebViewNavigationItemsContainer({
  navigationItems,
}: Pick<WebViewNavigationItemsProps, 'navigationItems'>) {
  const dispatch = useDispatch<Dispatch>();
  return (
    <WebViewNavigationItems
      navigationItems={navigationItems}
      customHeaderItemPress={(customItem) => dispatch({ type: 'CUSTOM_HEADER_ITEM_PRESS', customItem })}
      dropdownMenuIconPress={(pressIndex) => dispatch({ type: 'MENU_ITEM_PRESS', pressIndex })}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  label: { marginRight: Spacing.s05 },
});
