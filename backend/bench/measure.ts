/** The middle of several times, in milliseconds; the first runs only warm up. */
export async function median(runs: number, work: () => unknown): Promise<number> {
  const times: number[] = [];
  for (let run = -3; run < runs; run += 1) {
    const start = performance.now();
    await work();
    if (run >= 0) times.push(performance.now() - start);
  }
  return times.sort((one, other) => one - other)[Math.floor(runs / 2)] ?? NaN;
}

export function print(what: string, value: string, yardstick = ''): void {
  console.log(`${what.padEnd(58)}${value.padStart(10)}   ${yardstick}`.trimEnd());
}

export const ms = (time: number) => `${time.toFixed(time < 10 ? 1 : 0)} ms`;
