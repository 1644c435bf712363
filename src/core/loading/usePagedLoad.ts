import { connectionFailure } from '@/core/backend/errorMessage';
import { logWarning } from '@/core/log';
import { translate } from '@/i18n/i18n';

import type { LoadContext, Loader, LoadState } from './loader';
import { type FocusOptions, useLoadOnFocus } from './useFocusLoad';
import { type DelayOption, type LoadOptions, useLoader, useLoadOnMount } from './useLoad';

/** Where the next page starts, in each of the ways that a source may count. */
type PageRequest<Cursor = string> = {
  /** Rows received so far. */
  offset: number;
  /** Starts at 1. */
  page: number;
  /** What the previous page returned; undefined for the first. */
  cursor: Cursor | undefined;
  isRefresh: boolean;
};

/** Bare rows have more after them when they fill `pageSize`. */
export type Page<Item, Cursor = string> =
  Item[] | { items: Item[]; hasMore: boolean; cursor?: Cursor | null };

type LoadPage<Item, Cursor> = (request: PageRequest<Cursor>) => PromiseLike<Page<Item, Cursor>>;

type PagedOptions<Item> = Pick<
  LoadOptions<unknown>,
  'tag' | 'key' | 'enabled' | 'keepPrevious' | 'onError'
> & {
  /** Identifies an item, so that none is listed twice. */
  idOf(item: NoInfer<Item>): string | number;
  pageSize?: number;
  /** Also ends the list at a page that only repeats items, for sources that overlap. */
  endsWithoutNewItems?: boolean;
  /** Combines reloaded items with those on screen, for example to keep unchanged rows. */
  merge?(shown: NoInfer<Item>[], loaded: NoInfer<Item>[]): NoInfer<Item>[];
  /** Runs after a load from the start was applied. */
  onLoad?(items: NoInfer<Item>[]): void;
};

export type PagedLoad<Item> = Omit<LoadState<unknown>, 'data'> & {
  items: Item[];
  hasMore: boolean;
  isLoadingMore: boolean;
  /** The text for the failure of the last `loadMore`; calling it again retries. */
  loadMoreError: string | null;
  /** Safe to call at any time: does nothing at the end of the list or while a page is added. */
  loadMore: () => Promise<void>;
  refresh: () => Promise<void>;
  reload: () => Promise<void>;
  setItems: (update: (shown: Item[]) => Item[]) => void;
};

type List<Item, Cursor> = {
  /** Differs with each first page, so that a late page of an older list is dropped. */
  identity: object;
  items: Item[];
  next: PageRequest<Cursor>;
  hasMore: boolean;
  isLoadingMore: boolean;
  loadMoreError: string | null;
};

const NO_ITEMS: never[] = [];

function emptyList<Item, Cursor>(): List<Item, Cursor> {
  return {
    identity: {},
    items: NO_ITEMS,
    next: { offset: 0, page: 1, cursor: undefined, isRefresh: false },
    hasMore: false,
    isLoadingMore: false,
    loadMoreError: null,
  };
}

function appendPage<Item, Cursor>(
  list: List<Item, Cursor>,
  response: Page<Item, Cursor>,
  { idOf, pageSize = 1, endsWithoutNewItems }: PagedOptions<Item>,
): List<Item, Cursor> {
  const page = Array.isArray(response)
    ? { items: response, hasMore: response.length >= pageSize, cursor: undefined }
    : response;
  const ids = new Set(list.items.map(idOf));
  const added = page.items.filter((item) => !ids.has(idOf(item)) && ids.add(idOf(item)));
  return {
    ...list,
    items: [...list.items, ...added],
    next: {
      // Duplicates count too: rows inserted at the top have shifted the pages.
      offset: list.next.offset + page.items.length,
      page: list.next.page + 1,
      cursor: page.cursor ?? undefined,
      isRefresh: false,
    },
    hasMore: page.hasMore && (added.length > 0 || !endsWithoutNewItems),
    isLoadingMore: false,
  };
}

/**
 * Pull to refresh reads the first page. A reload behind the content reads as many pages as are on
 * screen, so that the user keeps their place.
 */
async function loadFromStart<Item, Cursor>(
  loadPage: LoadPage<Item, Cursor>,
  options: PagedOptions<Item>,
  context: LoadContext,
  getShown: () => List<Item, Cursor> | undefined,
): Promise<List<Item, Cursor>> {
  const { isRefresh, isStale } = context;
  const itemsAtStart = getShown()?.items;
  let list = emptyList<Item, Cursor>();
  const isShorter = () => !isRefresh && list.next.page < (getShown()?.next.page ?? 0);
  do {
    list = appendPage(list, await loadPage({ ...list.next, isRefresh }), options);
  } while (list.hasMore && isShorter() && !isStale());
  // The earlier pages lack what changed on screen while the later ones were read.
  const isOutdated = list.next.page > 2 && getShown()?.items !== itemsAtStart;
  return isOutdated && !isStale() ? loadFromStart(loadPage, options, context, getShown) : list;
}

async function loadNextPage<Item, Cursor>(
  loader: Loader<List<Item, Cursor>>,
  loadPage: LoadPage<Item, Cursor>,
  options: PagedOptions<Item>,
): Promise<void> {
  const list = loader.getState().data;
  // Items kept from the previous key have no next page under the new one.
  const isOfPreviousKey = !loader.hasLoaded();
  if (!list?.hasMore || list.isLoadingMore || isOfPreviousKey) return;
  const update = (change: (shown: List<Item, Cursor>) => List<Item, Cursor>) =>
    loader.setData((shown) => (shown.identity === list.identity ? change(shown) : shown));

  update((shown) => ({ ...shown, isLoadingMore: true, loadMoreError: null }));
  try {
    const page = await loadPage(list.next);
    update((shown) => appendPage(shown, page, options));
  } catch (failure) {
    logWarning(options.tag ?? '[load] failed:', failure);
    const loadMoreError = connectionFailure(failure) ?? translate('common.requestFailed');
    update((shown) => ({ ...shown, isLoadingMore: false, loadMoreError }));
  }
}

function usePagedLoader<Item, Cursor>(
  loadPage: LoadPage<Item, Cursor>,
  options: PagedOptions<Item> & FocusOptions,
) {
  const { loader, result, enabled } = useLoader<List<Item, Cursor>, undefined>(
    (context, getShown) => loadFromStart(loadPage, options, context, getShown),
    {
      ...options,
      merge: (shown, list) => ({
        ...list,
        items: options.merge?.(shown.items, list.items) ?? list.items,
      }),
      onLoad: (list) => options.onLoad?.(list.items),
    },
  );
  const { data: list, setData, ...state } = result;
  const paged: PagedLoad<Item> = {
    ...state,
    items: list?.items ?? NO_ITEMS,
    hasMore: list?.hasMore ?? false,
    isLoadingMore: list?.isLoadingMore ?? false,
    loadMoreError: list?.loadMoreError ?? null,
    loadMore: () => loadNextPage(loader, loadPage, options),
    setItems: (update) =>
      setData((shown) => {
        const items = update(shown.items);
        if (items === shown.items) return shown;
        // A deleted row moves the later ones up; without this the next page would skip one.
        const removed = Math.max(0, shown.items.length - items.length);
        const offset = Math.max(0, shown.next.offset - removed);
        return { ...shown, items, next: { ...shown.next, offset } };
      }),
  };
  return { loader, paged, enabled };
}

/** A list in pages. The first loads on mount and whenever `key` changes. */
export function usePagedLoad<Item, Cursor = string>(
  loadPage: LoadPage<Item, Cursor>,
  options: PagedOptions<Item> & DelayOption,
): PagedLoad<Item> {
  const { loader, paged, enabled } = usePagedLoader(loadPage, options);
  useLoadOnMount(loader.loadIfStale, enabled, options.delayMs);
  return paged;
}

/** A list in pages that loads on focus, like `useFocusLoad`. */
export function usePagedFocusLoad<Item, Cursor = string>(
  loadPage: LoadPage<Item, Cursor>,
  options: PagedOptions<Item> & FocusOptions,
): PagedLoad<Item> {
  const { loader, paged, enabled } = usePagedLoader(loadPage, options);
  useLoadOnFocus(loader, enabled, options);
  return paged;
}
