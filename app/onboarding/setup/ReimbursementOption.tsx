import type { ReactNode, Ref } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import type { StandardRateRow } from '../../domain/standardRates';
import { Color } from '../../ui/colors';
import { Headline } from '../../ui/Headline';
import { RadioButton } from '../../ui/RadioButton';
import { BorderWidth, CornerRadius, Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';

interface ReimbursementOptionProps {
  /** Refers to the radio button. */
  ref?: Ref<View>;
  title: string;
  description?: string;
  isWarning?: boolean;
  disabled?: boolean;
  isSelected: boolean;
  onPress: () => void;
  /** Shown while the option is selected. */
  children?: ReactNode;
}

export function ReimbursementOption({
  ref,
  title,
  description,
  isWarning,
  disabled,
  isSelected,
  onPress,
  children,
}: ReimbursementOptionProps) {
  return (
    <Pressable
      // The keyboard and screen readers use the controls within instead.
      accessible={false}
      tabIndex={-1}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.box, isSelected && styles.selected, pressed && !isSelected && styles.pressed]}
    >
      <View style={styles.title}>
        <Headline size={5} type={disabled ? 'disabled' : 'onBackground'} text={title} style={styles.titleText} />
        {!disabled && <RadioButton ref={ref} size={24} isSelected={isSelected} onPress={onPress} label={title} />}
      </View>
      {description && (
        <Text type={isWarning ? 'inherit' : 'onSecondary'} text={description} style={isWarning && styles.warning} />
      )}
      {isSelected && children}
    </Pressable>
  );
}

export const StandardRateList = ({ rates }: { rates: readonly StandardRateRow[] }) => (
  <View style={styles.rates}>
    {rates.map(({ description, rate }) => (
      <View key={description} style={styles.rate}>
        <Text text={description} style={styles.rateName} />
        <View style={styles.leader} />
        <Text emphasis text={rate} style={styles.amount} />
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  box: {
    gap: Spacing.s02,
    padding: Spacing.s05,
    borderWidth: BorderWidth.medium,
    borderColor: Color.borderNeutral,
    borderRadius: CornerRadius.default,
    backgroundColor: Color.backgroundElevated,
  },
  selected: { borderColor: Color.interactivePrimary },
  pressed: { backgroundColor: Color.backgroundNeutral },
  title: { flexDirection: 'row', alignItems: 'center', minHeight: 24, gap: Spacing.s03 },
  titleText: { flex: 1 },
  // The usual colour for warnings is for backgrounds. As the colour of a text, it would be too light to read.
  warning: { color: '#9A5B0B' },
  rates: { gap: Spacing.s02, marginTop: Spacing.s03 },
  rate: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', gap: Spacing.s02 },
  rateName: { flexShrink: 1 },
  leader: { flexGrow: 1, minWidth: 16, borderBottomWidth: 1, borderStyle: 'dotted', borderColor: Color.borderControl },
  amount: { marginLeft: 'auto', fontVariant: ['tabular-nums'] },
});
