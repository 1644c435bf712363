/** Resolves after some time; with 0, once the UI has had a turn. */
export function pause(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
