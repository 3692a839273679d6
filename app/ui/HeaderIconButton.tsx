import { Pressable, StyleSheet } from 'react-native';
import { t } from '../localization/translations';
import { ActionIcon, type IconPlacement } from './ActionIcon';
import { Color, DEPRECATED_Opacity } from './colors';
import { HitArea } from './HitArea';
import type { HeaderIconButtonType } from './headerIcons';
import { Spacing } from './sizes';
import { Text } from './Text';
import { getHeaderIconButtonTestID } from './testIds';

interface HeaderIconButtonProps extends IconPlacement {
  type: HeaderIconButtonType;
  onPress?: () => void;
  disabled?: boolean;
  /** Shown beside the icon. */
  text?: string;
}

export function HeaderIconButton({ type, onPress, disabled = false, text, ...placement }: HeaderIconButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={text ?? t(`accessibility.${type}`)}
      disabled={disabled}
      onPress={onPress}
      hitSlop={{ top: 10, bottom: 10, left: 5, right: 5 }}
      testID={getHeaderIconButtonTestID(type)}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <HitArea vertical={10} horizontal={5} right={placement.isHeaderLeftItem ? 5 : 0} />
      <ActionIcon type={type} tintColor={Color.interactivePrimary} disabled={disabled} {...placement} />
      {text && <Text size="subtitle" type="interactivePrimary" emphasis text={text} style={styles.text} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center' },
  pressed: { opacity: DEPRECATED_Opacity.DEPRECATED_buttonActive },
  text: { letterSpacing: -0.2, marginRight: Spacing.s03 },
});
