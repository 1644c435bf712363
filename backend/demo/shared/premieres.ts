import type { Catalogue } from '../catalogue/catalogue.ts';
import { byPopularity, dateOf, type AnyTitle } from '../catalogue/lists.ts';
import { tenths } from '../catalogue/ratings.ts';
import type { Series } from '../catalogue/types.ts';
import { uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

const POPULAR_SERIES = 12;
const POPULAR_FILMS = 3;

/** What premiered lately, the popular Korean dramas, and this season's anime. */
export function premiereRows(catalogue: Catalogue): Rows {
  const premiere = (series: Series) => ({
    ...catalogueFields(series),
    tmdb_id: series.id,
    premiere_date: series.firstAirDate,
    name: series.name,
  });
  const withBadge = (series: Series) => ({ ...premiere(series), episode_badge: 'S1' });
  return {
    tv_premieres: [catalogue.byLabel('S14'), ...catalogue.seriesOf('premiere')].map(premiere),
    anime_premieres: catalogue.seriesOf('anime-premiere').map(withBadge),
    kdrama_premieres: catalogue.seriesOf('kdrama-premiere').map(withBadge),
    kdrama_popular: popularDramas(catalogue).map((title, index, { length }) => {
      // The last but one might be another drama of that name.
      const isDoubtful = index === length - 2;
      return {
        ...catalogueFields(title),
        id: uuid('popular drama', title.id),
        tmdb_id: title.id,
        media_type: title.mediaType,
        rank: index + 1,
        mdl_rating: tenths(9.1 - index * 0.1),
        mdl_year: Number(dateOf(title).slice(0, 4)),
        name: title.name,
        source_title: title.originalName,
        is_verified: !isDoubtful,
        match_confidence: isDoubtful ? 0.5 : 0.96,
      };
    }),
    ...seasonRows(catalogue),
  };
}

function catalogueFields(title: AnyTitle) {
  return {
    first_air_date: dateOf(title) || null,
    poster_path: title.posterPath,
    backdrop_path: title.backdropPath,
    overview: title.overview,
    network: title.mediaType === 'tv' ? (title.networks[0]?.name ?? null) : null,
    original_language: title.language,
    genre_ids: title.genreIds,
    vote_average: title.voteAverage,
    vote_count: title.voteCount,
  };
}

function popularDramas(catalogue: Catalogue): AnyTitle[] {
  const followed = [catalogue.byLabel('S28'), catalogue.byLabel('S29')];
  const korean = (title: AnyTitle) => title.language === 'ko' && title.voteCount > 0;
  const others = catalogue.allSeries
    .filter((series) => korean(series) && !followed.includes(series))
    .sort(byPopularity);
  const series = [...followed, ...others].slice(0, POPULAR_SERIES);
  const films = catalogue.films.filter(korean).sort(byPopularity).slice(0, POPULAR_FILMS);
  return [...series, ...films].sort(byPopularity);
}

/** The season's list as the app last got it, and which entries are known. */
function seasonRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const { season, seasonYear } = catalogue.anime.at(-1)!;
  // On some dates this includes a series that the accounts follow.
  const entries = catalogue.anime.filter(
    (entry) => entry.season === season && entry.seasonYear === seasonYear,
  );
  const checked = daysAgo(start, 1);
  return {
    seasonal_matches: entries.map(({ id, english, romaji, tmdbId }) => ({
      anilist_id: id,
      title: english ?? romaji,
      tmdb_id: tmdbId,
      media_type: tmdbId ? 'tv' : null,
      updated_at: checked,
    })),
    anime_seasonal_page_cache: [
      {
        season,
        season_year: seasonYear,
        page: 1,
        has_next_page: false,
        total: entries.length,
        updated_at: checked,
        items: entries.map((entry) => {
          const series = entry.tmdbId ? catalogue.series(entry.tmdbId) : undefined;
          return {
            tmdb_id: entry.tmdbId,
            media_type: 'tv',
            format: 'TV',
            title: series?.name ?? entry.english ?? entry.romaji,
            title_english: entry.english,
            title_romaji: entry.romaji,
            name: series?.name ?? null,
            year: entry.seasonYear,
            poster_path: series?.posterPath ?? null,
            first_air_date: series?.firstAirDate ?? entry.startDate,
            original_language: 'ja',
            episodes: entry.episodes,
            studio: entry.studio,
          };
        }),
      },
    ],
  };
}
