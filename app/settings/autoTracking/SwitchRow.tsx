import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Color } from '../../ui/colors';
import { Switch } from '../../ui/Switch';
import { Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';

interface SwitchRowProps {
  title: string;
  value: boolean;
  onValueChange: (value: boolean) => void;
  /** Shown below the title. */
  children?: ReactNode;
}

export function SwitchRow({ title, value, onValueChange, children }: SwitchRowProps) {
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text text={title} />
        {children}
      </View>
      <Switch label={title} value={value} onValueChange={onValueChange} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.s05,
    minHeight: 56,
    paddingVertical: Spacing.s04,
    paddingHorizontal: Spacing.s05,
    backgroundColor: Color.backgroundElevated,
  },
  texts: { flex: 1, gap: Spacing.s02 },
});
