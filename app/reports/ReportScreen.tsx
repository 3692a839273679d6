import { StyleSheet, View } from 'react-native';
import { reportPicture } from '../images/pictures';
import { t } from '../localization/translations';
import { EmptyState } from '../ui/EmptyState';

export function ReportContainer() {
  return (
    <View style={styles.screen}>
      <EmptyState
        center
        image={reportPicture}
        imageTint={false}
        headline={t('reports.empty_state.title')}
        description={t('reports.empty_state.description')}
      />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
