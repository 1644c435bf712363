export async function runInOneTab<Result>(
  name: string,
  work: () => Promise<Result>,
  refuse: () => never,
): Promise<Result> {
  // Only a page from a secure address has locks.
  const locks = navigator.locks as LockManager | undefined;
  if (!locks) return work();
  return locks.request(name, { ifAvailable: true }, (lock) => (lock ? work() : refuse()));
}
