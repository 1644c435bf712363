import { daysUntilExactLabel } from '@/catalog/englishDateLabels';
import { localMidnight } from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';
import { twoDigits } from '@/core/values/twoDigits';
import type { Translate } from '@/i18n/textKeys';

/** What a card reads of a library row, an upcoming item or a release. */
export type CardFilm = {
  id: string;
  title: string | null;
  poster_path: string | null;
  year?: string | null;
  release_date?: string | null;
  runtime?: number | null;
};

/** "2h 05m", "2h", "45m". */
function formatRuntime(minutes: number | null | undefined): string | null {
  if (!minutes) return null;
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60];
  if (!hours) return `${rest}m`;
  return rest ? `${hours}h ${twoDigits(rest)}m` : `${hours}h`;
}

/** "2024 • 2h 05m". */
export function metaLine(film: Pick<CardFilm, 'year' | 'release_date' | 'runtime'>): string {
  const year = film.year || film.release_date?.slice(0, 4);
  return [year, formatRuntime(film.runtime)].filter(Boolean).join(' • ') || 'Movie';
}

/** "Mar 5, 2026", in every language. */
export function shortDate(date: Date): string {
  return dateText(date, { month: 'short', day: 'numeric', year: 'numeric' }, 'en-US');
}

/** "Digital • Mar 5". */
export function digitalReleaseLine(t: Translate, date: string | null): string {
  const kind = t('moviesLibrary.releaseKind.digital');
  if (!date) return kind;
  return `${kind} • ${dateText(localMidnight(date), { month: 'short', day: 'numeric' })}`;
}

/** "3 days · Wide". */
export function theatricalDaysLine(
  release: { release_date: string | null; release_scale: string | null },
  now: Date,
): string {
  const days = daysUntilExactLabel(release.release_date, now);
  return [days, release.release_scale].filter(Boolean).join(' · ');
}
