import { PLACEHOLDER } from '../_shared/fillFromEnglish.ts';
import { fetchTmdb } from '../_shared/tmdb.ts';

type Episode = {
  show_id?: number;
  season_number?: number | null;
  episode_number?: number | null;
  name?: string | null;
};
type Details = Episode & {
  seasons?: { season_number: number; episode_count?: number }[];
  last_episode_to_air?: Episode | null;
  next_episode_to_air?: Episode | null;
  episodes?: Episode[];
  tv_episode_results?: Episode[];
  /** Of a season, for imports from services that take over TMDB's numbers. */
  first_tmdb_number?: number;
};

/*
 * TMDB counts some long anime on from season to season: the second one of "One Piece" begins with
 * episode 62. Whatever enters or leaves the proxy counts each season from 1.
 */

/**
 * TMDB's number of a season's first episode, by the season's path; null if there is no such season.
 */
const firstNumbers = new Map<string, Promise<number | null>>();

function remember(season: string, first: Promise<number | null>) {
  if (firstNumbers.size >= 5000) firstNumbers.clear();
  firstNumbers.set(season, first);
  first.catch(() => firstNumbers.delete(season));
}

const firstOf = ({ episodes }: Details) => Math.max(1, episodes?.[0]?.episode_number ?? 1);

async function readFirstNumber(season: string, deadline: number): Promise<number | null> {
  const response = await fetchTmdb(season, deadline);
  const details: Details = response?.ok ? await response.json() : {};
  // Nothing is known yet of a season that has only been announced.
  if (!details.episodes?.length) firstNumbers.delete(season);
  if (response?.ok) return firstOf(details);
  if (response?.status === 404) return null;
  throw new Error(`TMDB returned ${response?.status} for ${season}`);
}

/** Rejects when TMDB can't be read, as a guessed number could end up in a library. */
async function firstNumberOf(series: number | string, season: number, deadline: number) {
  if (season < 2) return 1;
  const path = `/tv/${series}/season/${season}`;
  if (!firstNumbers.has(path)) remember(path, readFirstNumber(path, deadline));
  return firstNumbers.get(path)!;
}

/** The path under which TMDB knows an episode. */
export async function withTmdbNumber(path: string, deadline: number): Promise<string> {
  const [, series, season, episode, rest] =
    /^\/tv\/(\d+)\/season\/(\d+)\/episode\/(\d+)(.*)$/.exec(path) ?? [];
  if (!series) return path;
  const first = (await firstNumberOf(series, Number(season), deadline)) ?? 1;
  return `/tv/${series}/season/${season}/episode/${Number(episode) + first - 1}${rest}`;
}

/**
 * Whether TMDB may have counted on to a series' last or next episode: its season has fewer, or all
 * seasons before it have. So hardly any other series costs a second request.
 */
function mayCountOn(
  { season_number: season, episode_number: number }: Episode,
  { seasons = [], next_episode_to_air: next }: Details,
): boolean {
  if (!season || season < 2 || !number || number === 1) return false;
  const countOf = (isMeant: (other: number) => boolean) =>
    seasons
      .filter(({ season_number: other }) => other > 0 && isMeant(other))
      .reduce((sum, { episode_count = 0 }) => sum + episode_count, 0);
  const inSeason = countOf((other) => other === season);
  const isFinale = number === inSeason && !next;
  return number > inSeason || (number > countOf((other) => other < season) && !isFinale);
}

/** Counts the episodes in an answer from the beginning of their seasons. */
export async function countInSeasons(path: string, details: Details, deadline: number) {
  const [, series, season, episode] =
    /^\/tv\/(\d+)(?:\/season\/(\d+)(?:\/episode\/(\d+))?)?(?:\?|$)/.exec(path) ?? [];
  if (Number(season) > 1 && details.episodes?.length) {
    details.first_tmdb_number = firstOf(details);
    remember(`/tv/${series}/season/${season}`, Promise.resolve(details.first_tmdb_number));
  }
  const airing = [details.last_episode_to_air, details.next_episode_to_air];
  const listed = [
    ...(episode ? [details] : []),
    ...(details.episodes ?? []),
    ...(details.tv_episode_results ?? []),
    ...airing.flatMap((one) => (one && mayCountOn(one, details) ? [one] : [])),
  ];
  for (const one of listed) await countInSeason(one, series ?? one.show_id ?? 0, deadline);
}

async function countInSeason(episode: Episode, series: number | string, deadline: number) {
  const { season_number: season, episode_number: number, name } = episode;
  if (!season || !number) return;
  const first = await firstNumberOf(series, season, deadline);
  if (first === 1 || (first && number < first)) return;
  const counted = first && number - first + 1;
  episode.episode_number = counted;
  if (!counted || !name || !PLACEHOLDER.test(name)) return;
  const digits = counted.toLocaleString(/\d/.test(name) ? 'en' : 'fa', { useGrouping: false });
  episode.name = name.replace(/[\d۰-۹]+/, digits);
}
