import { seasonDetails } from './episodes.ts';
import {
  creditRecords,
  episodeRecord,
  genreRecords,
  mixedRecord,
  pageOf,
  seasonRecord,
  titleRecord,
} from './records.ts';
import type { RequestContext } from './tmdb.ts';
import { appearance } from '../../demo/catalogue/casting.ts';
import { recommendationsFor, type AnyTitle } from '../../demo/catalogue/lists.ts';
import { scheduleAt } from '../../demo/catalogue/schedule.ts';
import { picturePath } from '../../demo/catalogue/titles.ts';
import type { CrewMember, Series } from '../../demo/catalogue/types.ts';
import { videosOf } from '../../demo/catalogue/videos.ts';

/** A title with everything that the request has appended. */
export function titleDetails(title: AnyTitle, context: RequestContext) {
  const { genre_ids: _, ...fields } = titleRecord(title, context.persian);
  const appended = (context.query.get('append_to_response') ?? '').split(',');
  return {
    ...fields,
    genres: genreRecords(title, context.persian),
    tagline: '',
    homepage: '',
    ...(title.mediaType === 'movie'
      ? {
          status: title.releaseDate ? 'Released' : 'Planned',
          runtime: title.runtime ?? 0,
          imdb_id: title.imdbId,
          production_companies: title.studios.map(companyRecord),
          belongs_to_collection: collectionOf(title.collectionId, context),
          release_dates: { results: filmCertifications(title) },
        }
      : seriesRecord(title, context)),
    ...Object.fromEntries(
      appended.flatMap((part) => {
        const make = parts.get(part);
        return make ? [[part, make(title, context)]] : [];
      }),
    ),
  };
}

/** A title's sub-resources, which can also be appended to its details. */
export const parts = new Map<string, (title: AnyTitle, context: RequestContext) => unknown>([
  ['credits', creditsOf],
  ['aggregate_credits', aggregateCredits],
  ['images', titleImages],
  ['external_ids', externalIds],
  ['videos', titleVideos],
  ['recommendations', recommendations],
  ['season/1', (title, context) => title.mediaType === 'tv' && seasonDetails(title, 1, context)],
]);

/** Of a series: the regulars of the newest season, and no crew of single episodes. */
function creditsOf(title: AnyTitle, { persian }: RequestContext) {
  if (title.mediaType === 'movie') return creditRecords(title, persian);
  const cast = title.cast.filter((member) => appearance(title, member).isRegular);
  const crew = title.crew.filter((member) => !isOfEpisodes(member));
  return creditRecords({ cast, crew }, persian);
}

const isOfEpisodes = ({ job }: CrewMember) => job === 'Director' || job === 'Writer';

/** Everybody of all seasons, guests too. */
function aggregateCredits(title: AnyTitle, { persian }: RequestContext) {
  if (title.mediaType === 'movie') return undefined;
  const { cast, crew } = creditRecords(title, persian);
  return {
    cast: cast.map(({ character, ...person }, index) => {
      const { episodes } = appearance(title, title.cast[index]!);
      const roles = [{ character, episode_count: episodes }];
      return { ...person, roles, total_episode_count: episodes };
    }),
    crew: crew.map(({ job, ...person }) => {
      const { length } = title.seasons[0]!.episodes;
      return { ...person, jobs: [{ job, episode_count: length }], total_episode_count: length };
    }),
  };
}

/** Of pictures and videos come the languages named for them, else only that of the request. */
function isIncluded(query: URLSearchParams, part: 'image' | 'video', language: string | null) {
  const wanted = query.get(`include_${part}_language`) ?? query.get('language')?.split('-')[0];
  return !wanted || wanted.split(',').includes(language ?? 'null');
}

/** All videos are in English. */
function titleVideos(title: AnyTitle, { catalogue, query }: RequestContext) {
  if (!isIncluded(query, 'video', 'en')) return { results: [] };
  const results = videosOf(title, catalogue.start).map(({ publishedAt, ...video }) => ({
    ...video,
    site: 'YouTube',
    official: true,
    iso_639_1: 'en',
    published_at: publishedAt,
  }));
  return { results };
}

function recommendations(title: AnyTitle, { catalogue, page, persian }: RequestContext) {
  const others = recommendationsFor(catalogue, title);
  return pageOf(others, page, (other) => mixedRecord(other, persian));
}

/** The fields that only series have. */
export function seriesRecord(
  series: Series,
  { now, persian }: Pick<RequestContext, 'now' | 'persian'>,
) {
  const { last, next } = scheduleAt(series, now);
  const seasons = series.seasons.filter((season) => season.number > 0);
  const isOver = series.status !== 'Returning Series';
  return {
    status: last || isOver ? series.status : 'In Production',
    type: series.type,
    in_production: !isOver,
    // TMDB has stopped filling it; few have kept theirs.
    episode_run_time: series.label === 'S18' ? [series.runtime] : [],
    last_air_date: last?.airDate ?? null,
    number_of_seasons: seasons.length,
    number_of_episodes: seasons.reduce((sum, season) => sum + season.episodes.length, 0),
    networks: series.networks.map(companyRecord),
    seasons: series.seasons.map((season) => seasonRecord(series, season, persian)),
    last_episode_to_air: last && episodeRecord(series, last, persian),
    next_episode_to_air: next && episodeRecord(series, next, persian),
    content_ratings: { results: seriesCertifications(series) },
  };
}

function companyRecord(company: {
  id: number;
  name: string;
  logoPath: string | null;
  country: string;
}) {
  const { id, name, logoPath, country } = company;
  return { id, name, logo_path: logoPath, origin_country: country };
}

function collectionOf(id: number | null, { catalogue }: RequestContext) {
  const collection = catalogue.collections.find((entry) => entry.id === id);
  return collection
    ? {
        id: collection.id,
        name: collection.name,
        poster_path: collection.posterPath,
        backdrop_path: collection.backdropPath,
      }
    : null;
}

const GERMAN_AGE: Record<string, string> = {
  ...{ G: '0', PG: '6', 'PG-13': '12', R: '16', 'NC-17': '18' },
  ...{ 'TV-PG': '6', 'TV-14': '12', 'TV-MA': '16' },
};

function filmCertifications(title: AnyTitle) {
  return [
    { iso_3166_1: 'DE', release_dates: [{ certification: GERMAN_AGE[title.certification] ?? '' }] },
    { iso_3166_1: 'US', release_dates: [{ certification: title.certification }] },
  ];
}

function seriesCertifications(title: AnyTitle) {
  return [
    { iso_3166_1: 'DE', rating: GERMAN_AGE[title.certification] ?? '' },
    { iso_3166_1: 'US', rating: title.certification },
  ];
}

function externalIds(title: AnyTitle) {
  return { imdb_id: title.imdbId, tvdb_id: title.tvdbId };
}

/** Five posters, five backdrops and a logo, in the languages asked for. */
function titleImages(title: AnyTitle, { query }: RequestContext) {
  const pictures = (kind: 'p' | 'b' | 'l', languages: (string | null)[]) =>
    languages
      .map((language, index) => ({
        file_path: picturePath(kind, title.id, title.mediaType, index + 1),
        iso_639_1: language,
        vote_average: 5.8 - index * 0.2,
      }))
      .filter((picture) => isIncluded(query, 'image', picture.iso_639_1));
  return {
    posters: title.posterPath
      ? pictures('p', ['en', title.nameFa ? 'fa' : 'en', 'en', null, null])
      : [],
    backdrops: title.backdropPath ? pictures('b', [null, null, null, null, null]) : [],
    logos: pictures('l', ['en']),
  };
}
