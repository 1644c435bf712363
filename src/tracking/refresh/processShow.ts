import { type EpisodeAirOverride, fetchEpisodeAirOverrides } from '@/catalog/airOverrides';
import { placeOf } from '@/catalog/episodeKeys';
import { genreIdsFromDetails, type TitleOrigin } from '@/catalog/titleKind';
import { getExternalIds, getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { isTitleError } from '@/catalog/tmdbRequest';
import { type EpisodeAirInfo, getEpisodeAirInfo } from '@/catalog/tvmaze';
import { logWarning } from '@/core/log';
import { healFinishedRewatchPass } from '@/tracking/continue/healFinishedRewatchPass';
import { parkStaleContinueRowPatch } from '@/tracking/continue/repairRules';
import { keysForProgress } from '@/tracking/countedProgress';
import type { LibraryPatch, LibraryTvRow } from '@/tracking/libraryRow';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { keepAirInstant } from '@/tracking/progress/airSchedule';
import {
  isRewatchPassFinished,
  isStaleCaughtUpWithUpNext,
} from '@/tracking/progress/progressState';
import { repairToStore, writeRepair } from '@/tracking/progressWrites';
import { missingLooks } from '@/tracking/seriesFields';
import { positionOf, regularSeasons } from '@/tracking/showFacts';
import { resolveUpNextEpisode } from '@/tracking/upNext';

import { withAirOverride, withLastAired, withPreciseTimes } from './preciseTimes';
import { catalogueFields, refreshedStatus, refreshPatch, schedulePatch } from './refreshPatch';

/** The columns that were stored, and the genre ids, which have no column. */
type RefreshPatch = Partial<LibraryTvRow> & Pick<TitleOrigin, 'genre_ids'>;

/** A row as it was before the refresh, and the patch for the copy on screen. */
export type RefreshedRow = { row: LibraryTvRow; patch: RefreshPatch };

/**
 * Whether TVmaze has the last episode under another number than TMDB, which may have merged
 * seasons. Specials don't tell, and a finale and the next premiere can share a date.
 */
function isNumberedOtherwise({ last }: EpisodeAirInfo, details: TmdbTitleDetails): boolean {
  if (!last?.airdate || !last.episode) return false;
  const places = [details.last_episode_to_air, details.next_episode_to_air].flatMap((episode) =>
    episode?.air_date === last.airdate ? (positionOf(episode) ?? []) : [],
  );
  return places.length > 0 && !places.some((place) => placeOf(place) === placeOf(last));
}

/** TVmaze's times are used only for a row that was refreshed from TMDB before. */
async function withTvMazeTimes(
  row: LibraryTvRow,
  details: TmdbTitleDetails,
  patch: LibraryPatch,
  overrides: EpisodeAirOverride[],
): Promise<LibraryPatch> {
  if (!row.show_status || row.aired_episodes === null) return patch;
  try {
    const { imdb_id: imdbId } = await getExternalIds(row.tmdb_id);
    const info = imdbId ? await getEpisodeAirInfo(imdbId, overrides) : null;
    return info && !isNumberedOtherwise(info, details) ? withPreciseTimes(patch, info) : patch;
  } catch {
    return patch;
  }
}

function scheduleWithoutProgress(
  row: LibraryTvRow,
  details: TmdbTitleDetails,
  overrides: EpisodeAirOverride[],
): LibraryPatch {
  const schedule = withLastAired(withAirOverride(schedulePatch(details), overrides), details);
  keepAirInstant(schedule, row);
  return schedule;
}

async function refresh(row: LibraryTvRow): Promise<RefreshPatch> {
  const details = await getTvShowRecord(row.tmdb_id);
  // The category follows the ids: the names that the row stores may be Persian.
  const genre_ids = genreIdsFromDetails(details);
  const looks = missingLooks(row, details);
  const overrides = await fetchEpisodeAirOverrides(row.tmdb_id);
  const keys = keysForProgress(row, details.seasons);
  if (keys) {
    const upNext = resolveUpNextEpisode(regularSeasons(details.seasons), keys, details);
    const episodes =
      upNext && (await getSeasonEpisodes(row.tmdb_id, upNext.season).catch(() => null));
    const patch = { ...refreshPatch(row, keys, details, upNext, episodes), ...looks };
    const precise = await withTvMazeTimes(row, details, patch, overrides);
    const timed = withLastAired(withAirOverride(precise, overrides), details);
    keepAirInstant(timed, row);
    Object.assign(timed, refreshedStatus(row, timed, keys, upNext));
    // Otherwise the next load would park the row again.
    Object.assign(timed, parkStaleContinueRowPatch({ ...row, ...timed, watched_episodes: keys }));
    const written = await writeRepair(row, timed, { bump: false });
    if (written) return { ...written, genre_ids };
  }
  // Progress that has changed during the catalogue request brought a newer schedule with it.
  const facts = keys ? catalogueFields(details) : scheduleWithoutProgress(row, details, overrides);
  const unsaved = repairToStore(row, { ...facts, ...looks });
  if (!unsaved) return { genre_ids };
  // If saving fails, the new values still show and the row is due again at the next visit.
  await updateLibraryRow(row.id, unsaved, { bump: false, isRepair: true }).catch(() => {});
  return { ...unsaved, genre_ids };
}

/**
 * Brings one row up to date with the catalogue, on the backend too. Resolves with null when that
 * failed and never rejects.
 */
export async function processShow(row: LibraryTvRow): Promise<RefreshedRow | null> {
  try {
    const needsHealing = isRewatchPassFinished(row) || isStaleCaughtUpWithUpNext(row);
    const healed = needsHealing ? await healFinishedRewatchPass(row) : null;
    return { row, patch: { ...healed, ...(await refresh({ ...row, ...healed })) } };
  } catch (error) {
    logWarning(`[Shows] refreshUpcoming failed for ${row.title}:`, error);
    // Unchecked, it would come first again at every visit.
    if (isTitleError(error)) {
      await writeRepair(row, { next_checked_at: new Date().toISOString() }).catch(() => {});
    }
    return null;
  }
}
