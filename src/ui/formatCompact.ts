/** Stands for a figure that is missing or could not be read. */
export const NO_FIGURE = '—';

/** A count in at most a few characters: 999, 1.2K, 3M; a dash when there is none. */
export function formatCompact(count: number | null | undefined): string {
  if (count == null) return NO_FIGURE;
  if (count >= 1_000_000) return `${oneDecimal(count / 1_000_000)}M`;
  if (count >= 1_000) return `${oneDecimal(count / 1_000)}K`;
  return String(count);
}

function oneDecimal(value: number): string {
  return value.toFixed(1).replace(/\.0$/, '');
}
