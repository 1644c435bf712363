import { searchMatch } from './matching.ts';
import { readSource } from './sources.ts';
import type { TitleFacts } from './titles.ts';

/** An AniList entry; each season of a series is a separate one. */
type Anime = {
  id: number;
  idMal: number | null;
  format: string | null;
  episodes: number | null;
  averageScore: number | null;
  popularity: number | null;
  seasonYear: number | null;
  startDate: { year: number | null; month: number | null; day: number | null };
  title: { romaji: string | null; english: string | null; native: string | null };
  synonyms: string[];
  relations: { edges: { relationType: string; node: { id: number; type: string } }[] };
};

const QUERY = `query ($search: String, $ids: [Int], $sort: [MediaSort]) {
  Page(perPage: 50) {
    media(search: $search, id_in: $ids, sort: $sort, type: ANIME) {
      id idMal format episodes averageScore popularity seasonYear synonyms
      startDate { year month day }
      title { romaji english native }
      relations { edges { relationType(version: 2) node { id type } } }
    }
  }
}`;

const SERIES_FORMATS = ['TV', 'TV_SHORT', 'ONA'];

async function readPage<Page>(query: string, variables: object): Promise<Page> {
  const address = Deno.env.get('ANILIST_URL') || 'https://graphql.anilist.co';
  const body = { query, variables };
  const found = await readSource<{ data: { Page: Page } }>(address, { body });
  if (!found) throw new Error('AniList returned no page.');
  return found.data.Page;
}

async function readAnime(variables: { search: string; sort: string[] } | { ids: number[] }) {
  return (await readPage<{ media: Anime[] }>(QUERY, variables)).media;
}

const SEASON_QUERY = `query ($season: MediaSeason, $seasonYear: Int, $page: Int, $perPage: Int) {
  Page(page: $page, perPage: $perPage) {
    pageInfo { total hasNextPage }
    media(season: $season, seasonYear: $seasonYear, sort: POPULARITY_DESC, type: ANIME, isAdult: false) {
      id format episodes seasonYear
      startDate { year month day }
      title { romaji english native }
      studios(isMain: true) { nodes { name } }
    }
  }
}`;

export type SeasonEntry = Pick<
  Anime,
  'id' | 'format' | 'episodes' | 'seasonYear' | 'startDate' | 'title'
> & { studios: { nodes: { name: string }[] } };

/** A page of one broadcast season, most popular first. */
export function readSeason(season: string, seasonYear: number, page: number, perPage: number) {
  type Page = { pageInfo: { total: number | null; hasNextPage: boolean }; media: SeasonEntry[] };
  return readPage<Page>(SEASON_QUERY, { season, seasonYear, page, perPage });
}

/** A title's entry; for a series, the one that began in its first year. */
export function findAnime({ mediaType, names }: TitleFacts): Promise<Anime | null> {
  const search = async (title: string) => {
    const found = await readAnime({ search: title, sort: ['SEARCH_MATCH'] });
    return found.filter(({ format }) =>
      mediaType === 'tv' ? format !== 'MOVIE' : !SERIES_FORMATS.includes(format ?? ''),
    );
  };
  return searchMatch(names, search, ({ title, synonyms, startDate }) => ({
    titles: [title.native, title.romaji, title.english, ...synonyms],
    year: startDate.year,
  }));
}

/** The entry with all its prequels and sequels. */
export async function readStory(first: Anime): Promise<Anime[]> {
  const story = new Map([[first.id, first]]);
  let newest = [first];
  // Long stories have about ten entries; the limit only guards against cycles.
  for (let step = 0; step < 20 && newest.length > 0; step++) {
    const ids = newest
      .flatMap((anime) => anime.relations.edges)
      .filter(
        ({ relationType, node }) => node.type === 'ANIME' && /^(PRE|SE)QUEL$/.test(relationType),
      )
      .map(({ node }) => node.id)
      .filter((id) => !story.has(id));
    newest = ids.length > 0 ? await readAnime({ ids: [...new Set(ids)] }) : [];
    newest.forEach((anime) => story.set(anime.id, anime));
  }
  return [...story.values()];
}

/** The entries that are seasons with a known length, in the order of airing. */
export function seasonsOf(story: Anime[]): Anime[] {
  const start = ({ startDate: { year, month, day } }: Anime) =>
    (year ?? 9999) * 10000 + (month ?? 12) * 100 + (day ?? 31);
  return story
    .filter(({ format, episodes }) => SERIES_FORMATS.includes(format ?? '') && episodes)
    .sort((one, other) => start(one) - start(other));
}
