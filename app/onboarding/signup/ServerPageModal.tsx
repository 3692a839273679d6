import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { t } from '../../localization/translations';
import { WebView } from '../../platform/WebView';
import { getBaseUrl } from '../../requests/httpClient';
import type { StoreState } from '../../store/rootReducer';
import { EmptyState } from '../../ui/EmptyState';
import { Loader } from '../../ui/Loader';
import { PageModal } from '../../ui/PageModal';

interface ServerPageModalProps {
  title: string;
  /** Of a page that everybody may see. */
  path: string;
  onClose: () => void;
}

export function ServerPageModal({ title, path, onClose }: ServerPageModalProps) {
  const isConnected = useSelector(({ network }: StoreState) => network.isConnected);
  return (
    <PageModal visible title={title} onTopLeftButtonPress={onClose} onModalDismiss={onClose}>
      {isConnected ? (
        <Page uri={getBaseUrl() + path} />
      ) : (
        <EmptyState headline={t('no_internet')} description={t('no_internet_description')} />
      )}
    </PageModal>
  );
}

function Page({ uri }: { uri: string }) {
  const [isLoading, setLoading] = useState(true);
  const [source] = useState({ uri });
  return (
    <View style={styles.page}>
      <WebView source={source} onLoadEnd={() => setLoading(false)} />
      {isLoading && <Loader style={StyleSheet.absoluteFill} />}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, width: '100%' } });
