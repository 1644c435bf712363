/** Runs work, or calls `refuse` while another tab does work of the same name. A phone has no tabs. */
export async function runInOneTab<Result>(
  _name: string,
  work: () => Promise<Result>,
  _refuse: () => never,
): Promise<Result> {
  return work();
}
