import type { CataloguePage } from '@/detail/catalogueState';
import { fetchEpisodes, fetchMissingLists, placeholderEpisodes } from '@/detail/episodeLists';
import type { EpisodeLists } from '@/detail/titlePage';
import type { ShownSeason } from '@/tracking/displaySeasons';
import { regularSeasons } from '@/tracking/showFacts';

/**
 * The episodes of every season up to one, for a jump that replaces all ticks. A season whose list cannot
 * be had is filled from its episode count; rejects when that is not known either, as its ticks would go.
 */
export async function listsUpTo(page: CataloguePage, target: number) {
  const seasons = regularSeasons(page.get().seasons).filter(
    (season) => season.season_number <= target,
  );
  const lists = await fetchMissingLists(page, seasons);
  return Promise.all(
    seasons.map(async (season) => ({ season, episodes: await listOf(page, season, lists) })),
  );
}

async function listOf(page: CataloguePage, season: ShownSeason, lists: EpisodeLists) {
  const held = lists[season.season_number];
  if (held?.length) return held;
  const placeholders = placeholderEpisodes(season);
  return placeholders.length ? placeholders : fetchEpisodes(page, season);
}
