import { createStore } from '@/core/async/store';
import { errorMessage } from '@/core/backend/errorMessage';
import { type LogTag, logWarning } from '@/core/log';
import { translate } from '@/i18n/i18n';

import { getEpochs } from './epochs';
import { createFreshnessGate, type GateOptions } from './freshness';

type PartsOf<Reads> = { [Name in keyof Reads]?: Awaited<Reads[Name]> };

export type LoadContext = {
  /** True once the response would be dropped; work in several steps can stop early. */
  isStale: () => boolean;
  /** True for pull to refresh, which should bypass caches. */
  isRefresh: boolean;
  /**
   * Awaits the parts of a screen, which are fields of the load's data. One that fails keeps its value on
   * screen, or stays undefined, and leaves the load due at the next focus. When all fail, so does the load.
   */
  readParts: <Reads extends object>(reads: Reads) => Promise<PartsOf<Reads>>;
};

export type LoadFunction<Data> = (
  context: LoadContext,
  /** The data on screen, once this loader has loaded any. */
  getShown: () => NoInfer<Data> | undefined,
) => Data | PromiseLike<Data>;

export type LoaderOptions<Data> = {
  /** A failure is logged under this line. */
  tag?: LogTag;
  /** Combines a response with the data on screen, for example to keep unchanged rows. */
  merge?(shown: NoInfer<Data>, loaded: NoInfer<Data>): NoInfer<Data>;
  /** Runs after a response was applied: the place to start follow-up work. */
  onLoad?(data: NoInfer<Data>, context: LoadContext): void;
  onError?: (error: unknown) => void;
};

export type LoadState<Data> = {
  data: Data;
  /** The message of the last load's failure; the data on screen is kept. */
  error: string | null;
  /** True while the first data is awaited. Later loads run behind the content. */
  isLoading: boolean;
  /** True during pull to refresh. */
  isRefreshing: boolean;
};

const isFailure = (result: PromiseSettledResult<unknown>) => result.status === 'rejected';

/**
 * The state machine behind the loading hooks: only the newest request's response is applied.
 * `kept` is shown until the first response, but `clear` goes back to `initial`.
 */
export function createLoader<Data>(
  initial: Data | undefined,
  gateOptions?: GateOptions,
  kept = initial,
) {
  const blank = { data: initial, error: null, isLoading: true, isRefreshing: false };
  const store = createStore<LoadState<Data | undefined>>({ ...blank, data: kept });
  const gate = gateOptions && createFreshnessGate(gateOptions);
  let config: LoaderOptions<Data> & { load: LoadFunction<Data> };
  let latestRequest = 0;
  let hasLoaded = false;
  /** A load that the user asked for survives a blur, and so does one that supersedes it. */
  let survivesBlur = false;

  function finish(patch: Partial<LoadState<Data | undefined>>) {
    survivesBlur = false;
    store.set({ ...patch, isLoading: false, isRefreshing: false });
  }

  async function run(isRefresh: boolean): Promise<void> {
    const request = ++latestRequest;
    let isWhole = true;
    const context: LoadContext = {
      isStale: () => request !== latestRequest,
      isRefresh,
      async readParts<Reads extends object>(reads: Reads) {
        const results = await Promise.allSettled(Object.values(reads));
        if (results.every(isFailure)) throw results[0]?.reason;
        const shown = (hasLoaded ? store.get().data : initial) as PartsOf<Reads> | undefined;
        const parts = Object.keys(reads).map((name, index) => {
          const result = results[index]!;
          if (!isFailure(result)) return [name, result.value];
          isWhole = false;
          if (!context.isStale()) logWarning(config.tag ?? '[load] failed:', name, result.reason);
          return [name, shown?.[name as keyof Reads]];
        });
        return Object.fromEntries(parts) as PartsOf<Reads>;
      },
    };
    const epochsAtStart = getEpochs(gateOptions?.domains);
    if (isRefresh) store.set({ isRefreshing: true });
    else if (!hasLoaded && !store.get().isLoading) store.set({ isLoading: true, error: null });

    let data: Data;
    try {
      data = await config.load(context, () => (hasLoaded ? store.get().data : undefined));
      if (context.isStale()) return;
      if (hasLoaded && config.merge) data = config.merge(store.get().data as Data, data);
    } catch (error) {
      if (context.isStale()) return;
      logWarning(config.tag ?? '[load] failed:', error);
      gate?.reset();
      finish({ error: errorMessage(error) || translate('common.requestFailed') });
      config.onError?.(error);
      return;
    }
    hasLoaded = true;
    if (isWhole) gate?.markSynced(epochsAtStart);
    else gate?.reset();
    finish({ data, error: null });
    config.onLoad?.(data, context);
  }

  function cancel() {
    latestRequest += 1;
    survivesBlur = false;
  }

  return {
    getState: store.get,
    subscribe: store.subscribe,
    hasLoaded: () => hasLoaded,
    /** Changes when a load begins. */
    getLatestRequest: () => latestRequest,
    /** Supplies the callbacks of the latest render. */
    configure(next: typeof config) {
      config = next;
    },
    loadIfStale() {
      if (!gate || gate.isStale()) void run(false);
    },
    reload() {
      survivesBlur = true;
      return run(false);
    },
    refresh() {
      survivesBlur = true;
      return run(true);
    },
    setData(update: Data | ((shown: Data) => Data)) {
      const { data } = store.get();
      if (typeof update !== 'function') return store.set({ data: update });
      const changed = data === undefined ? data : (update as (shown: Data) => Data)(data);
      if (changed !== data) store.set({ data: changed });
    },
    blur() {
      if (!survivesBlur) cancel();
    },
    cancel,
    /** Drops the data and the running request. */
    clear() {
      cancel();
      hasLoaded = false;
      gate?.reset();
      finish(blank);
    },
  };
}

export type Loader<Data> = ReturnType<typeof createLoader<Data>>;
