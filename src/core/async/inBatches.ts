/** Processes items in parallel batches, one batch after the other. */
export async function inBatches<Item, Result>(
  items: Item[],
  size: number,
  work: (item: Item) => Promise<Result>,
): Promise<Result[]> {
  const step = Math.max(1, Math.floor(size));
  const results: Result[] = [];
  for (let start = 0; start < items.length; start += step) {
    results.push(...(await Promise.all(items.slice(start, start + step).map(work))));
  }
  return results;
}
