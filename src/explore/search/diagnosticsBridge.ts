import { useEffect } from 'react';

import { isPerformanceDiagnosticsActive } from '@/core/account/diagnosticsFlag';

type FinishedSearch = { query: string; durationMs: number; tab: string };

export type DiagnosticsSearchResult = FinishedSearch | { error: true; message: string };

type QuerySetter = (query: string) => void;

const SEARCH_TIMEOUT_MS = 15_000;

let target: QuerySetter | null = null;
let pending: ((result: DiagnosticsSearchResult) => void) | null = null;

function register(setQuery: QuerySetter) {
  if (!isPerformanceDiagnosticsActive()) return;
  target = setQuery;
  return () => {
    if (target === setQuery) target = null;
  };
}

/** Lets the performance test type into the Explore screen's search field. */
export function useExploreDiagnosticsBridge(setQuery: QuerySetter): void {
  useEffect(() => register(setQuery), [setQuery]);
}

function isExploreDiagnosticsBridgeReady(): boolean {
  return isPerformanceDiagnosticsActive() && target !== null;
}

/** Runs one search through the Explore screen and resolves with what it reports. */
export function runExploreDiagnosticsSearch(query: string): Promise<FinishedSearch> {
  return new Promise((resolve, reject) => {
    if (!isExploreDiagnosticsBridgeReady()) {
      throw new Error('Explore diagnostics bridge is not ready.');
    }
    const timer = setTimeout(
      () => complete({ error: true, message: 'Explore search timed out.' }),
      SEARCH_TIMEOUT_MS,
    );
    function complete(result: DiagnosticsSearchResult) {
      clearTimeout(timer);
      // The timer of a forgotten search must not end a later one.
      if (pending === complete) pending = null;
      if ('error' in result) reject(new Error(result.message || 'Search failed.'));
      else resolve(result);
    }
    pending = complete;
    target?.(query);
  });
}

/** Called by the Explore screen after each search while diagnostics are active. */
export function notifyExploreDiagnosticsSearchComplete(result: DiagnosticsSearchResult): void {
  pending?.(result);
}

/** Forgets the pending search; the Explore screen stays registered. */
export function clearExploreDiagnosticsBridge(): void {
  pending = null;
}
