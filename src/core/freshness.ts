import { type DataDomain, type Epochs, getEpoch, getEpochs } from './epochs';

type LoadRecord = {
  lastLoadAt?: number;
  ttlMs?: number;
  domains?: DataDomain[];
  syncedEpochs?: Epochs;
};

/** Whether a load still counts: made, not too old, and none of its domains moved since. */
export function isFresh(load?: LoadRecord): boolean {
  const { lastLoadAt, ttlMs, domains = [], syncedEpochs = {} } = load ?? {};
  if (!lastLoadAt) return false;
  if (typeof ttlMs === 'number' && Date.now() - lastLoadAt >= ttlMs) return false;
  return domains.every((domain) => getEpoch(domain) === (syncedEpochs[domain] ?? 0));
}

export type GateOptions = { ttlMs?: number; domains?: DataDomain[] };

export type FreshnessGate = {
  isStale: () => boolean;
  markSynced: () => void;
  reset: () => void;
};

/** Remembers a screen's last load and tells when the next one is due. */
export function createFreshnessGate({ ttlMs, domains = [] }: GateOptions): FreshnessGate {
  let lastLoadAt = 0;
  let syncedEpochs: Epochs = {};
  return {
    isStale: () => !isFresh({ lastLoadAt, ttlMs, domains, syncedEpochs }),
    markSynced() {
      lastLoadAt = Date.now();
      syncedEpochs = getEpochs(domains);
    },
    reset() {
      lastLoadAt = 0;
      syncedEpochs = {};
    },
  };
}
