import { Pressable, StyleSheet } from 'react-native';
import { Icon } from '../images/icons';
import { Color } from './colors';
import { Picture } from './Picture';
import { scale } from './scale';
import { IconSize, Spacing } from './sizes';
import { Text } from './Text';

interface HeaderDropdownButtonProps {
  text?: string;
  onPress?: () => void;
  hideIcon?: boolean;
  setTestID?: string;
}

export function HeaderDropdownButton({ text, onPress, hideIcon, setTestID }: HeaderDropdownButtonProps) {
  return (
    <Pressable role="button" aria-haspopup="menu" onPress={onPress} testID={setTestID} style={styles.button}>
      <Text type="onSecondary" text={text} />
      {!hideIcon && (
        <Picture source={Icon.chevronDown} size={IconSize.XS} tint={Color.contentSecondary} style={styles.icon} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    height: scale(40),
    marginHorizontal: Spacing.s02,
    paddingTop: Spacing.s03,
  },
  icon: { marginLeft: Spacing.s02 },
});
