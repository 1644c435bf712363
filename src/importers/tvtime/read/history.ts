import { episodeKey } from '@/catalog/episodeKeys';
import type { CsvRow } from '@/importers/files/csv';
import { positiveInt } from '@/importers/files/entries';
import { laterIso } from '@/importers/files/stamps';
import { bareTitle, normalizeTitle, showKey } from '@/importers/tvtime/titleKeys';
import type { HistoryMap, TvTimeHistoryEntry } from '@/importers/tvtime/types';

export const WATCH_KEY_PREFIX = 'watch-episode-';

export const isEpisodeWatch = (row: CsvRow) => Boolean(row.key?.startsWith(WATCH_KEY_PREFIX));

type Watch = {
  season?: number | null;
  episode?: number | null;
  stamp?: string | null;
  tvdbId?: number | null;
};

/** Adds what one row says to its show's entry. Specials have no key. */
export function noteWatch(
  map: HistoryMap,
  name: string,
  { season, episode, stamp, tvdbId }: Watch,
): TvTimeHistoryEntry {
  const key = showKey(name);
  let entry = map.get(key);
  if (!entry)
    map.set(key, (entry = { key, episodes: new Set(), lastWatchedAt: null, tvdbId: null }));
  if (season && episode) entry.episodes.add(episodeKey(season, episode));
  entry.lastWatchedAt = laterIso(entry.lastWatchedAt, stamp);
  entry.tvdbId ??= tvdbId ?? null;
  return entry;
}

/** Exports name the episode in different columns, some in several of which one is empty or 0. */
export const episodeOf = (row: CsvRow) => ({
  season:
    positiveInt(row.season_number) ??
    positiveInt(row.s_no) ??
    positiveInt(row.episode_season_number),
  episode: positiveInt(row.episode_number) ?? positiveInt(row.ep_no),
});

/** Adds what a CSV row says. */
export function noteRow(map: HistoryMap, row: CsvRow): void {
  if (row.key && !isEpisodeWatch(row) && !row.key.startsWith('user-series-')) return;
  const name = row.tv_show_name || row.series_name;
  if (!name) return;
  const entry = noteWatch(map, name, {
    ...episodeOf(row),
    stamp: row.created_at || row.updated_at,
    tvdbId: positiveInt(row.s_id || row.tv_show_id),
  });
  if (row.archived === '1' || row.is_archived === 'true') entry.isArchived = true;
}

/** Adds the second map to the first, which it returns. Aliases are set afterwards. */
export function mergeHistoryMaps(base: HistoryMap, added: HistoryMap): HistoryMap {
  for (const { key, episodes, lastWatchedAt, tvdbId, isArchived } of added.values()) {
    const entry = noteWatch(base, key, { stamp: lastWatchedAt, tvdbId });
    entry.isArchived ||= isArchived;
    for (const episode of episodes) entry.episodes.add(episode);
  }
  return base;
}

const shorterForms = (key: string) => [normalizeTitle(key), bareTitle(key)];

/** Also files each show under the shorter forms of its name, unless another show owns them. */
export function withAliases(map: HistoryMap): HistoryMap {
  const aliased = new Map(map);
  for (const entry of map.values()) {
    for (const alias of shorterForms(entry.key)) if (!aliased.has(alias)) aliased.set(alias, entry);
  }
  return aliased;
}

/**
 * A show's history: its own, else that under a shorter or longer form of its name, unless that form
 * is one of the `listedShows` and so a show of its own.
 */
export function findHistory(
  map: HistoryMap,
  name: string,
  listedShows?: Set<string>,
): TvTimeHistoryEntry | undefined {
  const key = showKey(name);
  const forms = [key, ...shorterForms(key)];
  const fits = (owner: string) =>
    owner === key ||
    (!listedShows?.has(owner) && (forms.includes(owner) || shorterForms(owner).includes(key)));
  return forms.map((form) => map.get(form)).find((entry) => entry && fits(entry.key));
}
