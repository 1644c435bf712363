import { isExpired } from '@/core/values/calendarDay';

import { type DataDomain, type Epochs, getEpoch, getEpochs } from './epochs';

type LoadRecord = {
  lastLoadAt?: number;
  ttlMs?: number;
  domains?: DataDomain[];
  syncedEpochs?: Epochs;
};

/** Whether a load has happened, is within its time to live, and none of its domains changed since. */
function isFresh(load?: LoadRecord): boolean {
  const { lastLoadAt, ttlMs, domains = [], syncedEpochs = {} } = load ?? {};
  if (!lastLoadAt) return false;
  if (typeof ttlMs === 'number' && isExpired(lastLoadAt, ttlMs)) return false;
  return domains.every((domain) => getEpoch(domain) === (syncedEpochs[domain] ?? 0));
}

/** An empty gate loads once, and again only after a failure. */
export type GateOptions = {
  ttlMs?: number;
  domains?: DataDomain[];
  /** For a load served from a cache: when its data was read, which is when the time to live began. */
  readAt?: () => number;
};

export type FreshnessGate = {
  isStale: () => boolean;
  /** Pass the epochs from the start of the load, so that a write during it leaves the gate stale. */
  markSynced: (epochs?: Epochs) => void;
  reset: () => void;
};

/** Remembers a screen's last load and tells when the next one is due. */
export function createFreshnessGate({ ttlMs, domains = [], readAt }: GateOptions): FreshnessGate {
  let lastLoadAt = 0;
  let syncedEpochs: Epochs = {};
  return {
    isStale: () => !isFresh({ lastLoadAt, ttlMs, domains, syncedEpochs }),
    markSynced(epochs = getEpochs(domains)) {
      lastLoadAt = readAt ? readAt() : Date.now();
      syncedEpochs = epochs;
    },
    reset() {
      lastLoadAt = 0;
      syncedEpochs = {};
    },
  };
}
