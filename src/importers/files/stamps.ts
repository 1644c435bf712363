import { MINUTE_MS } from '@/core/calendarDay';

const STAMP =
  /^([1-9]\d{3})-(\d\d)-(\d\d)(?:[ T]([01]\d|2[0-3]):([0-5]\d)(?::([0-5]\d)(\.\d{1,9})?)? ?(Z|UTC|([+-])(0\d|1[0-4])(?::?([0-5]\d))?)?)?$/;

/**
 * An export's stamp, such as "2021-03-04 12:00:00", as an ISO instant; null when it names no real
 * date. A time without a zone is local. Read by its parts: Hermes rejects this form and accepts a
 * 13th month, and every engine rolls 30 February over into March.
 */
export function stampToIso(stamp: string | null | undefined): string | null {
  const parts = STAMP.exec(stamp?.trim() ?? '');
  if (!parts) return null;
  const part = (index: number) => Number(parts[index] ?? 0);
  const day = [part(1), part(2) - 1, part(3)] as const;
  const time = [part(4), part(5), part(6), Math.round(part(7) * 1000)] as const;
  if (new Date(Date.UTC(...day)).getUTCMonth() !== day[1]) return null;
  if (parts[4] && !parts[8]) return new Date(...day, ...time).toISOString();
  const offset = (parts[9] === '-' ? -1 : 1) * (part(10) * 60 + part(11));
  return new Date(Date.UTC(...day, ...time) - offset * MINUTE_MS).toISOString();
}

/** The later of two stamps of one format; the one present when the other is missing. */
export function laterIso(
  a: string | null | undefined,
  b: string | null | undefined,
): string | null {
  return (a && b && b > a ? b : a || b) || null;
}
