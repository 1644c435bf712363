import type { LoadContext } from './loader';
import { type DelayOption, type Load, type LoadOptions, useLoad } from './useLoad';

type SearchOptions<Data, Initial> = LoadOptions<Data, Initial> &
  DelayOption & {
    /** A shorter query, after trimming, clears the results and searches nothing. */
    minLength?: number;
  };

/**
 * Searches once typing pauses. `isLoading` is true from the keystroke on, and the previous results
 * stay until the new ones arrive. `isActive` tells whether the query is long enough.
 */
export function useDebouncedSearch<Data, Initial = undefined>(
  query: string,
  search: (text: string, context: LoadContext) => PromiseLike<Data>,
  options: SearchOptions<Data, Initial> = {},
): Load<Data, Initial> & { isActive: boolean } {
  const { minLength = 1, delayMs = 300, keepPrevious = true, enabled = true } = options;
  const text = query.trim();
  const isActive = enabled && text.length >= minLength;
  const load = useLoad<Data, Initial>((context) => search(text, context), {
    ...options,
    key: [text, options.key],
    enabled: isActive,
    delayMs,
    keepPrevious,
  });
  // The results of an earlier query must not pass for those of one that failed.
  const data = load.error === null ? load.data : (options.initial as Initial);
  return { ...load, data, isActive };
}
