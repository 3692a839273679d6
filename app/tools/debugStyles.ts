import { StyleSheet } from 'react-native';
import { isIos } from '../foundation/platformFacts';
import { Color } from '../ui/colors';
import { Spacing } from '../ui/sizes';

const fontFamily = isIos() ? 'Courier New' : 'monospace';

export const debugStyles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.s04 },
  fill: { flex: 1 },
  input: {
    minWidth: 0,
    padding: Spacing.s03,
    borderWidth: 1,
    borderColor: Color.interactiveSecondary,
    color: Color.contentPrimary,
    fontFamily,
  },
  code: { fontFamily, fontSize: 10 },
});
