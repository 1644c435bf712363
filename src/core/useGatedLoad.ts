import { useState } from 'react';

import { createFreshnessGate, type GateOptions } from './freshness';

export type GatedLoad = {
  shouldFetch: () => boolean;
  /** True until a load was marked: only then a screen shows its whole placeholder. */
  isFirstLoad: () => boolean;
  markSynced: () => void;
  reset: () => void;
};

function createGatedLoad(options: GateOptions): GatedLoad {
  const gate = createFreshnessGate(options);
  let loaded = false;
  return {
    shouldFetch: () => !loaded || gate.isStale(),
    isFirstLoad: () => !loaded,
    markSynced() {
      loaded = true;
      gate.markSynced();
    },
    reset() {
      loaded = false;
      gate.reset();
    },
  };
}

/** The gate of one screen instance; the options of its first render hold. */
export function useGatedLoad(options: GateOptions): GatedLoad {
  const [load] = useState(() => createGatedLoad(options));
  return load;
}
