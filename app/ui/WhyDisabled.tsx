import { StyleSheet } from 'react-native';
import { Spacing } from './sizes';
import { Text } from './Text';

/** Stands above a greyed button and says what is missing. */
export const WhyDisabled = ({ text }: { text: string }) => (
  <Text type="onSecondary" size="caption" align="center" text={text} marginStyle={styles.text} />
);

const styles = StyleSheet.create({ text: { marginBottom: Spacing.s03 } });
