import { useState } from 'react';

import { isPerformanceDiagnosticsActive } from '@/core/account/diagnosticsFlag';
import { errorMessage } from '@/core/backend/errorMessage';
import { useDebouncedSearch } from '@/core/loading/useDebouncedSearch';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';

import {
  type DiagnosticsSearchResult,
  notifyExploreDiagnosticsSearchComplete,
  useExploreDiagnosticsBridge,
} from './diagnosticsBridge';
import {
  EMPTY_RESULTS,
  globalSearch,
  MIN_QUERY_LENGTH,
  SEARCH_TABS,
  type SearchTab,
} from './globalSearch';

function reportToDiagnostics(result: DiagnosticsSearchResult) {
  if (isPerformanceDiagnosticsActive()) notifyExploreDiagnosticsSearchComplete(result);
}

async function timedSearch(query: string, tab: SearchTab) {
  const startedAt = Date.now();
  const results = await globalSearch(query, { tab });
  reportToDiagnostics({ query, tab, durationMs: Date.now() - startedAt });
  return results;
}

/** The search box's text, the active tab and their results. */
export function useSearch() {
  const { t } = useTranslation();
  const [query, setQuery] = useState('');
  const [tab, setTab] = useState<SearchTab>(SEARCH_TABS.TOP);
  useExploreDiagnosticsBridge(setQuery);

  const { data, isLoading } = useDebouncedSearch(query, (text) => timedSearch(text, tab), {
    tag: '[Explore] search failed:',
    key: tab,
    delayMs: 250,
    minLength: MIN_QUERY_LENGTH,
    initial: EMPTY_RESULTS,
    onError(error) {
      reportToDiagnostics({ error: true, message: errorMessage(error) || 'Search failed' });
      showDialog(t('explore.errors.title'), t('explore.errors.searchFailedAlert'));
    },
  });
  return { query, setQuery, tab, setTab, results: data, isLoading };
}
