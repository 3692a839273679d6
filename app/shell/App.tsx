import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getVersionNameWithRevisionInfo } from '../foundation/buildInfo';
import { getAppName } from '../foundation/config';
import { Color } from '../ui/colors';
import { StorageNotices } from '../ui/StorageNotices';
import { appInitialization } from './appInitialization';
import { Welcome } from './Welcome';

export function App() {
  const [ready, setReady] = useState(false);

  useEffect(() => {
    appInitialization().then(() => setReady(true));
  }, []);

  return (
    <View style={styles.app}>
      <StorageNotices />
      {ready && <Welcome appName={getAppName()} version={getVersionNameWithRevisionInfo()} />}
    </View>
  );
}

const styles = StyleSheet.create({ app: { flex: 1, backgroundColor: Color.backgroundElevatedBrand } });
