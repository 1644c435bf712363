/** The keys of the first episodes of season 1. */
export const keys = (count: number) =>
  Array.from({ length: count }, (_, index) => `S1E${index + 1}`);
