/** How long virtualised lists draw their rows; spread into their properties. */
export const LIST_PERF_PROPS = {
  initialNumToRender: 8,
  maxToRenderPerBatch: 6,
  windowSize: 7,
  updateCellsBatchingPeriod: 50,
} as const;
