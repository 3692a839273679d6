import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { getVersionName } from '../foundation/buildInfo';
import { getAppName } from '../foundation/config';
import { getLocaleOfTexts } from '../localization/translations';
import { updateTranslationsIfAppropriate } from '../localization/translationUpdates';
import { AlertHost } from '../ui/AlertHost';
import { Color, GROUND_COLOR } from '../ui/colors';
import { StorageNotices } from '../ui/StorageNotices';
import { getAppWidth, getSafeAreaInsets } from '../ui/screenFacts';
import { getToastProps, ToastHost } from '../ui/ToastHost';
import { appInitialization } from './appInitialization';
import { Welcome } from './Welcome';

export function App() {
  const [ready, setReady] = useState(false);
  const { width, height } = useWindowDimensions();

  useEffect(() => {
    appInitialization().then(() => {
      setReady(true);
      updateTranslationsIfAppropriate();
    });
  }, []);

  // Browsers read the texts aloud in the language that `lang` names; phones leave it out of account.
  const language = { lang: getLocaleOfTexts() };
  return (
    <SafeAreaProvider initialMetrics={{ insets: getSafeAreaInsets(), frame: { x: 0, y: 0, width, height } }}>
      <View style={styles.window} {...language}>
        <View style={[styles.app, { width: getAppWidth(width) }]}>
          <StorageNotices />
          {ready && <Welcome appName={getAppName()} version={getVersionName()} />}
          <ToastHost {...getToastProps()} />
        </View>
        <AlertHost />
      </View>
    </SafeAreaProvider>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, alignItems: 'center', backgroundColor: GROUND_COLOR },
  app: { flex: 1, backgroundColor: Color.backgroundElevatedBrand },
});
