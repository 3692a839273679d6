import { StyleSheet } from 'react-native';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';

export const LocationSectionHeader = ({ title }: { title: string }) => (
  <Text role="heading" aria-level={2} emphasis text={title} marginStyle={styles.title} />
);

const styles = StyleSheet.create({ title: { marginTop: Spacing.s05, marginBottom: Spacing.s03 } });
