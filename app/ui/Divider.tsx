import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Color } from './colors';
import { Spacing } from './sizes';

export function Divider({ marginStyle = DEFAULT_MARGINS }: { marginStyle?: StyleProp<ViewStyle> }) {
  return <View style={[LINE, marginStyle]} />;
}

const DEFAULT_MARGINS = { marginVertical: Spacing.s04 };
const LINE = { height: 1, alignSelf: 'stretch', backgroundColor: Color.borderNeutral } as const;
