import { StyleSheet, View } from 'react-native';
import { Color } from '../../ui/colors';
import { Headline } from '../../ui/Headline';
import { Spacer } from '../../ui/Spacer';
import { Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';

interface StartupHeadlineProps {
  text: string;
  subtitle?: string;
  center?: boolean;
  marginBottom?: number;
  onPress?: () => void;
}

export function StartupHeadline({ text, subtitle, center, marginBottom = 0, onPress }: StartupHeadlineProps) {
  const align = center ? 'center' : undefined;
  return (
    <View style={{ alignItems: center ? 'center' : 'flex-start', marginBottom }}>
      <Headline size={3} text={text} align={align} style={styles.headline} onPress={onPress} />
      {subtitle && (
        <>
          <Spacer vertical={Spacing.s05} />
          <Text type="placeholder" text={subtitle} align={align} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ headline: { color: Color.contentSecondary, letterSpacing: -0.28 } });
