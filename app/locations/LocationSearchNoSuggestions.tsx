import { t } from '../localization/translations';
import { EmptyStateMessage } from '../ui/EmptyState';

/** So short a text may still become the name of a place. */
const SHORT_QUERY_LENGTH = 8;

export function LocationSearchNoSuggestions({ query }: { query: string }) {
  const isShort = query.length > 0 && query.length <= SHORT_QUERY_LENGTH;
  return (
    <EmptyStateMessage
      headline={t(isShort ? 'locations.search.empty_state_title_help' : 'locations.search.empty_state_title')}
      description={t(isShort ? 'locations.search.empty_state_text_help' : 'locations.search.empty_state_text')}
    />
  );
}
