import { genresById } from '../../demo/catalogue/genres.ts';
import { dateOf, type AnyTitle } from '../../demo/catalogue/lists.ts';
import { hash } from '../../demo/catalogue/random.ts';
import { persianEpisodeName, persianNumber } from '../../demo/catalogue/series.ts';
import { picturePath } from '../../demo/catalogue/titles.ts';
import type {
  CastMember,
  CrewMember,
  Episode,
  Person,
  Season,
  Series,
} from '../../demo/catalogue/types.ts';

/**
 * The names that a film and a series record give to the same fields. Without a Persian name, TMDB
 * sends the original one, not the English.
 */
export function titleRecord(title: AnyTitle, persian: boolean) {
  const isPersian = persian && title.nameFa !== null;
  const name = persian ? (title.nameFa ?? title.originalName) : title.name;
  const named =
    title.mediaType === 'movie'
      ? { title: name, original_title: title.originalName, release_date: dateOf(title) }
      : {
          name,
          original_name: title.originalName,
          first_air_date: title.firstAirDate,
          origin_country: title.countries,
        };
  return {
    id: title.id,
    ...named,
    original_language: title.language,
    poster_path: posterOf(title, isPersian),
    backdrop_path: title.backdropPath,
    genre_ids: title.genreIds,
    overview: overviewOf(title, isPersian, persian),
    popularity: title.popularity,
    vote_average: title.voteAverage,
    vote_count: title.voteCount,
    adult: false,
  };
}

/** Titles with a Persian translation have a Persian poster too: their second one. */
function posterOf(title: AnyTitle, isPersian: boolean): string | null {
  return title.posterPath && isPersian
    ? picturePath('p', title.id, title.mediaType, 2)
    : title.posterPath;
}

/** Empty, not English, when there is no translation. */
function overviewOf(
  texts: { overview: string; overviewFa: string },
  isTranslated: boolean,
  persian: boolean,
): string {
  if (!persian) return texts.overview;
  return isTranslated ? texts.overviewFa : '';
}

export function mixedRecord(title: AnyTitle, persian: boolean) {
  return { ...titleRecord(title, persian), media_type: title.mediaType };
}

/** In Persian, people come under their original name: Koreans in Korean letters. */
export function personRecord(person: Person, persian: boolean) {
  return {
    id: person.id,
    name: persian ? person.originalName : person.name,
    original_name: person.originalName,
    gender: person.gender,
    profile_path: person.profilePath,
    known_for_department: person.department,
    popularity: person.popularity,
    adult: false,
  };
}

/** In the language of the request, also for a title that has no translation. */
export function genreRecords(title: AnyTitle, persian: boolean) {
  return title.genreIds.map((id) => {
    const genre = genresById.get(id)!;
    return { id, name: persian ? genre.nameFa : genre.name };
  });
}

/** TMDB's number of an episode. It counts some anime on from season to season, as "One Piece". */
export function tmdbNumberOf(series: Series, { season, number }: Episode): number {
  if (!series.countsOn || season === 0) return number;
  const earlier = series.seasons.filter((one) => one.number > 0 && one.number < season);
  return earlier.reduce((sum, { episodes }) => sum + episodes.length, number);
}

/** No episode has a Persian name of its own. */
export function episodeNameOf(series: Series, episode: Episode, persian: boolean): string {
  return persian ? persianEpisodeName(tmdbNumberOf(series, episode)) : episode.name;
}

export function episodeRecord(series: Series, episode: Episode, persian: boolean) {
  return {
    id: hash('episode', series.id, episode.season, episode.number) >>> 2,
    show_id: series.id,
    season_number: episode.season,
    episode_number: tmdbNumberOf(series, episode),
    name: episodeNameOf(series, episode, persian),
    overview: overviewOf(episode, series.nameFa !== null, persian),
    air_date: episode.airDate,
    runtime: episode.runtime,
    still_path: episode.stillPath,
    vote_average: episode.voteAverage,
    vote_count: episode.voteCount,
  };
}

export function seasonRecord(series: Series, season: Season, persian: boolean) {
  const words = persian ? ['فصل', 'ویژه‌ها'] : ['Season', 'Specials'];
  return {
    id: series.id * 100 + season.number,
    season_number: season.number,
    name:
      season.number === 0
        ? words[1]
        : `${words[0]} ${persian ? persianNumber(season.number) : season.number}`,
    overview: '',
    episode_count: season.episodes.length,
    air_date: season.episodes[0]?.airDate ?? null,
    // Counted from 21, so that every season has a poster of its own.
    poster_path: series.posterPath && `/p-${series.id}-${20 + season.number}.jpg`,
    vote_average: series.voteAverage,
  };
}

export function creditRecords(title: { cast: CastMember[]; crew: CrewMember[] }, persian: boolean) {
  return {
    cast: title.cast.map(({ person, character }, order) => ({
      ...personRecord(person, persian),
      character,
      order,
    })),
    crew: title.crew.map(({ person, job, department }) => ({
      ...personRecord(person, persian),
      job,
      department,
    })),
  };
}

const PAGE = 20;

/** One page of a list, empty after the last. */
export function pageOf<T>(list: T[], page: number, record: (entry: T) => unknown) {
  return {
    page,
    results: list.slice((page - 1) * PAGE, page * PAGE).map(record),
    total_pages: Math.ceil(list.length / PAGE),
    total_results: list.length,
  };
}
