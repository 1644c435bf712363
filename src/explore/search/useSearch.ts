import { useState } from 'react';

import { isPerformanceDiagnosticsActive } from '@/core/account/diagnosticsFlag';
import { errorMessage } from '@/core/backend/errorMessage';
import type { LoadContext } from '@/core/loading/loader';
import { useDebouncedSearch } from '@/core/loading/useDebouncedSearch';

import {
  type DiagnosticsSearchResult,
  notifyExploreDiagnosticsSearchComplete,
  useExploreDiagnosticsBridge,
} from './diagnosticsBridge';
import { globalSearch, MIN_QUERY_LENGTH, SEARCH_TABS, type SearchTab } from './globalSearch';

function reportToDiagnostics(result: DiagnosticsSearchResult) {
  if (isPerformanceDiagnosticsActive()) notifyExploreDiagnosticsSearchComplete(result);
}

async function timedSearch(query: string, tab: SearchTab, { readParts }: LoadContext) {
  const startedAt = Date.now();
  const results = await globalSearch(query, { tab }, readParts);
  reportToDiagnostics({ query, tab, durationMs: Date.now() - startedAt });
  return results;
}

export type Search = ReturnType<typeof useSearch>;

/** The search box's text, the active tab and their results. */
export function useSearch() {
  const [query, setQuery] = useState('');
  const [tab, setTab] = useState<SearchTab>(SEARCH_TABS.TOP);
  useExploreDiagnosticsBridge(setQuery);

  const { data, error, isLoading, reload } = useDebouncedSearch(
    query,
    (text, context) => timedSearch(text, tab, context),
    {
      tag: '[Explore] search failed:',
      key: tab,
      delayMs: 250,
      minLength: MIN_QUERY_LENGTH,
      // A result's page can rename or delete a list.
      gate: { domains: ['lists'] },
      followsWrites: true,
      onError: (failure) =>
        reportToDiagnostics({ error: true, message: errorMessage(failure) || 'Search failed' }),
    },
  );
  const results = data ?? {};
  return {
    query,
    setQuery,
    tab,
    setTab,
    results,
    /** Whether something is missing that the search could not read. */
    isIncomplete: data ? Object.values(data).some((slice) => !slice) : error !== null,
    isLoading,
    retry: reload,
  };
}
