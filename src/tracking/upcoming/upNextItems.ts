import { nextAirCalendarDate } from '@/catalog/airStamps';
import { epCode } from '@/catalog/episodeKeys';
import type { AppNavigation } from '@/core/navigation';
import { localDatePlusDays, localToday } from '@/core/values/calendarDay';
import type { LibraryChange } from '@/tracking/libraryChanges';
import {
  isFollowed,
  isTracked,
  type LibraryFilmRow,
  type LibraryRow,
  type LibraryTvRow,
} from '@/tracking/libraryRow';
import { mergeEntries } from '@/tracking/mergeEntries';
import { isNextAirStillUpcoming } from '@/tracking/progress/releaseRules';

/** What a list entry copies from its library row, and all that the title page needs. */
export type TitleOfRow = Pick<
  LibraryRow,
  'id' | 'tmdb_id' | 'media_type' | 'title' | 'poster_path'
>;

/** A coming episode or film of the user's library. Its texts are English in every locale. */
export type UpNextItem = TitleOfRow & {
  key: string;
  dateISO: string;
  subtitle: string;
  badge: 'Season Premiere' | 'New Episode' | 'Release';
  source: 'user';
  airstamp?: string | null;
  next_season?: number | null;
  next_episode?: number | null;
  /** Set only when a film is dated by its digital release. */
  releaseKind?: 'digital';
  provider?: string | null;
};

/** The earliest digital release of each film, by TMDB id. */
export type DigitalDates = Map<number, { release_date: string | null; provider: string | null }>;

/** The fields that every list entry of a library row starts with. */
export function entryOfRow({ id, tmdb_id, media_type, title, poster_path }: TitleOfRow) {
  return { key: `${media_type}-${id}`, id, tmdb_id, media_type, title, poster_path };
}

/** The day under which an item is sorted and shown. */
export const upNextSortDate = (item: Pick<UpNextItem, 'airstamp' | 'dateISO'>) =>
  nextAirCalendarDate(item.airstamp, item.dateISO) ?? item.dateISO;

const compareDays = (day: string, other: string) => Number(day > other) - Number(day < other);

const byAirDay = (one: UpNextItem, other: UpNextItem) =>
  compareDays(upNextSortDate(one), upNextSortDate(other));

/** Soonest first. A sort compares each item many times, and its day takes long to work out. */
export function sortByAirDay(items: UpNextItem[]): UpNextItem[] {
  return items
    .map((item) => ({ item, day: upNextSortDate(item) }))
    .sort((one, other) => compareDays(one.day, other.day))
    .map(({ item }) => item);
}

/** The next episodes that are still to air, soonest first. */
export function upcomingEpisodes(rows: LibraryTvRow[], now = new Date()): UpNextItem[] {
  // An episode dated yesterday in its own country may still lie ahead here: its instant decides.
  const localYesterday = localDatePlusDays(-1, now);
  const items = rows.flatMap((row): UpNextItem | [] => {
    const { next_air_date: dateISO, next_season, next_episode } = row;
    if (
      !isFollowed(row) ||
      !dateISO ||
      dateISO < localYesterday ||
      !isNextAirStillUpcoming(row, now)
    )
      return [];
    return {
      ...entryOfRow(row),
      dateISO,
      airstamp: row.next_air_stamp,
      next_season,
      next_episode,
      subtitle: epCode(next_season, next_episode) ?? 'New Episode',
      badge: next_episode === 1 ? 'Season Premiere' : 'New Episode',
      source: 'user',
    };
  });
  return sortByAirDay(items);
}

/** The films with a release after today, each dated by the earliest one, soonest first. */
export function upcomingFilms(
  rows: LibraryFilmRow[],
  comingDigital: DigitalDates,
  now = new Date(),
): UpNextItem[] {
  const today = localToday(now);
  const items = rows.flatMap((row): UpNextItem | [] => {
    const own = row.release_date && row.release_date > today ? row.release_date : null;
    const { release_date: digital, provider } = comingDigital.get(row.tmdb_id) ?? {};
    const film = {
      ...entryOfRow(row),
      subtitle: 'Movie',
      badge: 'Release',
      source: 'user',
    } as const;
    if (digital && (!own || digital < own)) {
      return { ...film, dateISO: digital, releaseKind: 'digital', provider };
    }
    return own ? { ...film, dateISO: own } : [];
  });
  return sortByAirDay(items);
}

/** Whether a film's release still matters to the user. */
export const isAwaited = (row: Pick<LibraryRow, 'status'>) =>
  isTracked(row) && row.status !== 'completed' && row.status !== 'dropped';

function upcomingEntry(row: LibraryRow, held: UpNextItem | undefined): UpNextItem | null {
  if (row.media_type === 'movie') {
    // Its digital release is not in the row.
    return isAwaited(row) ? (held ?? upcomingFilms([row], new Map())[0] ?? null) : null;
  }
  const [item] = upcomingEpisodes([row]);
  if (!item || !held || item.airstamp) return item ?? null;
  const isSameEpisode =
    held.next_season === item.next_season && held.next_episode === item.next_episode;
  return isSameEpisode ? { ...item, airstamp: held.airstamp } : item;
}

/** Merges a write into a list of coming titles. */
export const mergeUpcoming = (items: UpNextItem[], change: LibraryChange) =>
  mergeEntries(items, change, { entryOf: upcomingEntry, compare: byAirDay });

/** Opens the title page of a series or film. */
export function openUpNextItem(navigation: AppNavigation, item: TitleOfRow): void {
  const { key, ...title } = entryOfRow(item);
  navigation.navigate('ShowDetail', { item: title });
}
