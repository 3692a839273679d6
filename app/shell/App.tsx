import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getVersionName } from '../foundation/buildInfo';
import { getAppName } from '../foundation/config';
import { getLocaleOfTexts } from '../localization/translations';
import { updateTranslationsIfAppropriate } from '../localization/translationUpdates';
import { Color } from '../ui/colors';
import { StorageNotices } from '../ui/StorageNotices';
import { appInitialization } from './appInitialization';
import { Welcome } from './Welcome';

export function App() {
  const [ready, setReady] = useState(false);

  useEffect(() => {
    appInitialization().then(() => {
      setReady(true);
      updateTranslationsIfAppropriate();
    });
  }, []);

  // Browsers read the texts aloud in the language that `lang` names; phones leave it out of account.
  const language = { lang: getLocaleOfTexts() };
  return (
    <View style={styles.app} {...language}>
      <StorageNotices />
      {ready && <Welcome appName={getAppName()} version={getVersionName()} />}
    </View>
  );
}

const styles = StyleSheet.create({ app: { flex: 1, backgroundColor: Color.backgroundElevatedBrand } });
