import { StyleSheet, View } from 'react-native';
import type { InertViewProps } from './inertView.types';

export const InertView = ({ isInert, children }: InertViewProps) => (
  <View pointerEvents={isInert ? 'none' : 'auto'} style={styles.filling}>
    {children}
  </View>
);

const styles = StyleSheet.create({ filling: { flex: 1 } });
