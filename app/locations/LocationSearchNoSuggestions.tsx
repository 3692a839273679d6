import { t } from '../localization/translations';
import { EmptyStateMessage } from '../ui/EmptyState';

/** If the search text is no longer than this, the user may still be typing the name. */
const SHORT_QUERY_LENGTH = 8;

interface LocationSearchNoSuggestionsProps {
  query: string;
  isConnected: boolean;
  /** Whether the server failed to answer. The place may still exist. */
  hasFailed?: boolean;
}

export function LocationSearchNoSuggestions({ query, isConnected, hasFailed }: LocationSearchNoSuggestionsProps) {
  if (!isConnected) {
    return <EmptyStateMessage headline={t('no_internet')} description={t('trips.manual.no_internet_text_locations')} />;
  }
  if (hasFailed) {
    return <EmptyStateMessage headline={t('server_errors.error_title')} description={t('server_errors.generic')} />;
  }
  const isShort = query.length > 0 && query.length <= SHORT_QUERY_LENGTH;
  return (
    <EmptyStateMessage
      headline={t(isShort ? 'locations.search.empty_state_title_help' : 'locations.search.empty_state_title')}
      description={t(isShort ? 'locations.search.empty_state_text_help' : 'locations.search.empty_state_text')}
    />
  );
}
