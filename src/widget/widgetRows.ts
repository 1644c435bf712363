import { tmdbImagePath } from '@/catalog/images';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import type { MediaType } from '@/core/backend/database';
import { settings } from '@/core/settings';
import { datePart, localMidnight, yearOf } from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';
import { twoDigits } from '@/core/values/twoDigits';
import { selectActiveWatching } from '@/tracking/continue/selection';
import type { LibraryFilmRow, LibraryTvRow } from '@/tracking/libraryRow';
import { withEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';
import { type TitleOfRow, type UpNextItem, upNextSortDate } from '@/tracking/upcoming/upNextItems';

const MAX_ROWS = 20;

/** One line of a widget. Its texts are English in every locale. */
export type WidgetRow = {
  /** The library row. */
  id: string;
  tmdb_id: number;
  media_type: MediaType;
  title: string | null;
  poster: string | null;
  line1: string;
  /** Episodes behind, shown after `line1`. */
  behind: number;
  line2: string;
  checkable: boolean;
};

type Details = Partial<Pick<WidgetRow, 'line1' | 'behind' | 'line2' | 'checkable'>>;

/** Widgets load their posters from the image host itself, never through the proxy or from elsewhere. */
function posterUri(path: string | null | undefined): string | null {
  const known = tmdbImagePath(path);
  return known && `${settings.tmdbImageBaseUrl}/t/p/w154${known}`;
}

function widgetRow(
  { id, tmdb_id, media_type, title, poster_path }: TitleOfRow,
  { line1 = '', behind = 0, line2 = '', checkable = false }: Details,
): WidgetRow {
  const poster = posterUri(poster_path);
  return { id, tmdb_id, media_type, title, poster, line1, behind, line2, checkable };
}

function epLabel({ up_next_season: season, up_next_episode: episode }: LibraryTvRow): string {
  return season && episode ? `S${twoDigits(season)} | E${twoDigits(episode)}` : '';
}

export function buildContinue(series: LibraryTvRow[], now = new Date()): WidgetRow[] {
  return selectActiveWatching(series, now)
    .slice(0, MAX_ROWS)
    .map(withEffectiveUpNext)
    .map((row) =>
      widgetRow(row, {
        line1: epLabel(row),
        behind: Math.max(row.behind_count ?? 0, 0),
        line2: localizedEpisodeName(row.up_next_episode_name) ?? '',
        checkable: canCheckUpNext(row, now),
      }),
    );
}

export function buildWatchlist(rows: (LibraryTvRow | LibraryFilmRow)[]): WidgetRow[] {
  return rows
    .filter((row) => row.status === 'planned')
    .sort((one, other) => Date.parse(other.created_at) - Date.parse(one.created_at))
    .slice(0, MAX_ROWS)
    .map((row) => {
      const year = yearOf('release_date' in row ? row.release_date : row.first_air_date);
      return widgetRow(row, {
        line1: row.media_type === 'movie' ? 'Movie' : 'TV Series',
        line2: year ? String(year) : 'Plan to Watch',
      });
    });
}

function shortDate(date: string): string {
  const day = datePart(date) && localMidnight(date);
  if (!day || Number.isNaN(day.getTime())) return '';
  return dateText(day, { month: 'short', day: 'numeric' }, 'en-US');
}

export function mapUpcoming(items: UpNextItem[]): WidgetRow[] {
  return items.slice(0, MAX_ROWS).map((item) =>
    widgetRow(item, {
      line1: item.subtitle,
      line2: [item.badge, shortDate(upNextSortDate(item))].filter(Boolean).join(' · '),
    }),
  );
}
