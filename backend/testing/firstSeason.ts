/** The keys of the first season's episodes, up to so many. */
export const keys = (count: number) =>
  Array.from({ length: count }, (_, index) => `S1E${index + 1}`);
