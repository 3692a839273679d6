import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { getVersionName } from '../foundation/buildInfo';
import { getAppName } from '../foundation/config';
import { t } from '../localization/translations';
import { Color } from '../ui/colors';
import { Font } from '../ui/fonts';
import { Logo } from '../ui/Logo';
import { Spacing } from '../ui/sizes';
import { Landscape } from './Landscape';

export const WelcomeContainer = () => <Welcome appName={getAppName()} version={getVersionName()} />;

/** Greets a person who is not signed in. */
export function Welcome({ appName, version }: { appName: string; version: string }) {
  return (
    <ScrollView contentContainerStyle={styles.screen}>
      <View style={styles.brand}>
        <Logo size={52} />
        <Text style={styles.name}>{appName}</Text>
      </View>
      <View role="main" style={styles.greeting}>
        <Text role="heading" aria-level={1} style={styles.title}>
          {t('welcome.title')}
        </Text>
        <Text style={styles.subtitle}>{t('welcome.subtitle')}</Text>
      </View>
      <View>
        <Landscape />
        <Text style={styles.version}>{version}</Text>
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flexGrow: 1, justifyContent: 'space-between', backgroundColor: Color.backgroundElevatedBrand },
  brand: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.s04,
    paddingTop: Spacing.s10,
  },
  name: { ...Font.headline3, color: Color.interactivePrimary },
  greeting: { alignItems: 'center', padding: Spacing.s06, gap: Spacing.s05 },
  title: { ...Font.displayTitle, lineHeight: 48, color: Color.contentPrimary, textAlign: 'center', maxWidth: 400 },
  subtitle: { ...Font.headline5, color: Color.contentSecondary, textAlign: 'center' },
  version: {
    ...Font.caption,
    color: Color.interactiveContrast,
    position: 'absolute',
    right: Spacing.s05,
    bottom: Spacing.s04,
  },
});
