import { tmdbNumberOf } from './tmdb/records.ts';
import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { share } from '../demo/catalogue/random.ts';
import { tenths } from '../demo/catalogue/ratings.ts';
import type { Episode, Series } from '../demo/catalogue/types.ts';

const RATED = ['S01', 'S07', 'S18', 'S36'] as const;
const PAGE = 50;

type Variables = { id?: string; after?: string | null };

/** IMDb's GraphQL, as far as a series' episodes with their ratings go: 50 a page. */
export async function handleImdb(catalogue: Catalogue, request: Request): Promise<Response> {
  const { variables = {} } = (await request.json()) as { variables?: Variables };
  const series = RATED.map((label) => catalogue.byLabel(label)).find(
    (entry) => entry.imdbId === variables.id,
  );
  if (!series) return Response.json({ data: { title: null } });
  const nodes = episodeNodes(series);
  const from = Number(variables.after) || 0;
  const to = from + PAGE;
  const pageInfo = { endCursor: String(to), hasNextPage: to < nodes.length };
  const edges = nodes.slice(from, to).map((node) => ({ node }));
  return Response.json({ data: { title: { episodes: { episodes: { pageInfo, edges } } } } });
}

function episodeNodes(series: Series) {
  const nodes = series.seasons
    .flatMap((season) => season.episodes)
    .map((episode) => episodeNode(series, episode));
  // IMDb counts a reunion that TMDB does not list.
  const last = series.seasons.at(-1)!.episodes.at(-1)!;
  const reunion = { ...last, number: last.number + 1, name: 'The Reunion' };
  return series.label === 'S18' ? [...nodes, episodeNode(series, reunion)] : nodes;
}

function episodeNode(series: Series, episode: Episode) {
  const { season, number, name, voteAverage, voteCount } = episode;
  const twoDigits = (value: number) => String(value).padStart(2, '0');
  const isRated = voteCount > 1;
  // The series that shows every colour keeps its votes; the others differ a little from TMDB.
  const shift = series.label === 'S07' ? 0 : share('imdb', series.id, season, number) * 0.6 - 0.2;
  return {
    id: `${series.imdbId}${twoDigits(season)}${twoDigits(number)}`,
    titleText: { text: name },
    ratingsSummary: {
      aggregateRating: isRated ? tenths(voteAverage + shift) : null,
      voteCount: isRated ? voteCount * 37 : 0,
    },
    series: {
      displayableEpisodeNumber: {
        displayableSeason: { season: String(season) },
        // It counts on where TMDB does.
        episodeNumber: { episodeNumber: String(tmdbNumberOf(series, episode)) },
      },
    },
  };
}
