import { StyleSheet, View } from 'react-native';
import { Icon } from '../images/icons';
import { t } from '../localization/translations';
import { Color } from '../ui/colors';
import { IconButton } from '../ui/IconButton';
import { CornerRadius, IconSize, Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';

export function TagChip({ name, onRemovePress }: { name: string; onRemovePress?: () => void }) {
  return (
    <View style={styles.chip} testID={`tag_${name}`}>
      <Text ellipsis text={name} style={styles.name} />
      {onRemovePress && (
        <IconButton
          label={t('accessibility.delete_named', { name })}
          icon={Icon.close}
          iconSize={IconSize.XXS}
          sizeStyle={IconSize.XXS}
          tintColor={Color.contentTertiary}
          hideBorder
          onPress={onRemovePress}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.s03,
    maxWidth: '100%',
    paddingVertical: Spacing.s02,
    paddingHorizontal: Spacing.s03,
    borderRadius: CornerRadius.small,
    backgroundColor: Color.backgroundScreenPrimary,
  },
  name: { flexShrink: 1 },
});
