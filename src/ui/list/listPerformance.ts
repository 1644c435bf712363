/** Batch sizes for long virtualised lists; spread into their props. */
export const LIST_PERF_PROPS = {
  initialNumToRender: 8,
  maxToRenderPerBatch: 6,
  windowSize: 7,
  updateCellsBatchingPeriod: 50,
} as const;
