const WARM_UP_RUNS = 3;

/** What the command line asks of a table. */
export type Options = {
  /** Whether the line with this name is to be measured. */
  includes: (name: string) => boolean;
  verbose: boolean;
};

export async function timed(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/** The median of each measurement. They take turns, so a busy machine slows them all alike. */
export async function medians(
  runs: number,
  measurements: (() => Promise<number>)[],
): Promise<number[]> {
  const samples = measurements.map((): number[] => []);
  for (let run = -WARM_UP_RUNS; run < runs; run += 1) {
    for (const [index, measure] of measurements.entries()) {
      const time = await measure();
      if (run >= 0) samples[index]?.push(time);
    }
  }
  return samples.map((list) => list.sort((one, other) => one - other)[Math.floor(runs / 2)] ?? NaN);
}

/** The median time of the work, in milliseconds. */
export async function median(runs: number, work: () => unknown): Promise<number> {
  const [time = NaN] = await medians(runs, [() => timed(work)]);
  return time;
}

/** One line of a table. */
export function print(name: string, cells: (string | number)[], note = ''): void {
  const columns = cells.map((cell) => String(cell).padStart(10)).join('');
  console.log(`${name.padEnd(58)}${columns}   ${note}`.trimEnd());
}

export const ms = (time: number) => `${time.toFixed(time < 10 ? 1 : 0)} ms`;
export const kilobytes = (bytes: number) => `${Math.round(bytes / 1024)} KB`;
export const times = (ratio: number) => `${ratio.toFixed(1)} x`;
