import { reportPicture } from '../images/pictures';
import { t } from '../localization/translations';
import { EmptyScreen } from '../ui/EmptyScreen';

export function ReportContainer() {
  return (
    <EmptyScreen
      image={reportPicture}
      headline={t('reports.empty_state.title')}
      description={t('reports.empty_state.description')}
    />
  );
}
