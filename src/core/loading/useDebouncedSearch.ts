import { useSyncExternalStore } from 'react';

import type { LoadContext } from './loader';
import { type FocusOptions, useLoadOnFocus } from './useFocusLoad';
import {
  type DelayOption,
  type Load,
  type LoadOptions,
  useLoader,
  useLoadOnMount,
} from './useLoad';

type SearchOptions<Data, Initial> = LoadOptions<Data, Initial> &
  DelayOption &
  Pick<FocusOptions, 'gate' | 'followsWrites'> & {
    /** A shorter query, after trimming, clears the results and searches nothing. */
    minLength?: number;
  };

/**
 * Searches once typing pauses. `isLoading` is true from the keystroke on, and the previous results
 * stay until the new ones arrive. `isActive` tells whether the query is long enough. With a `gate` it
 * also searches again at a focus that finds the results stale.
 */
export function useDebouncedSearch<Data, Initial = undefined>(
  query: string,
  search: (text: string, context: LoadContext) => PromiseLike<Data>,
  options: SearchOptions<Data, Initial> = {},
): Load<Data, Initial> & { isActive: boolean } {
  const { minLength = 1, delayMs = 300, keepPrevious = true, enabled = true, gate } = options;
  const text = query.trim();
  const isActive = enabled && text.length >= minLength;
  const { loader, result } = useLoader<Data, Initial>((context) => search(text, context), {
    ...options,
    key: [text, options.key],
    enabled: isActive,
    keepPrevious,
  });
  useLoadOnMount(loader.loadIfStale, isActive && !gate, delayMs);
  useLoadOnFocus(loader, isActive && !!gate, { ...options, delayMs });
  const hasLoaded = useSyncExternalStore(loader.subscribe, loader.hasLoaded);
  // The results of an earlier query must not pass for those of one that failed.
  const data = result.error === null || hasLoaded ? result.data : (options.initial as Initial);
  return { ...result, data, isActive };
}
