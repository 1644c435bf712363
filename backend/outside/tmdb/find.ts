import { episodeNameOf, mixedRecord, tmdbNumberOf } from './records.ts';
import type { Catalogue } from '../../demo/catalogue/catalogue.ts';
import type { AnyTitle } from '../../demo/catalogue/lists.ts';

/** Titles by their id at IMDb, and episodes; by that at TheTVDB no films. */
export function findByOutsideId(
  catalogue: Catalogue,
  id: string,
  source: string | null,
  persian: boolean,
) {
  const isIt = (title: AnyTitle) =>
    source === 'tvdb_id' ? String(title.tvdbId) === id : title.imdbId === id.toLowerCase();
  const films = source === 'tvdb_id' ? [] : catalogue.films;
  return {
    movie_results: films.filter(isIt).map((film) => mixedRecord(film, persian)),
    tv_results: catalogue.allSeries.filter(isIt).map((series) => mixedRecord(series, persian)),
    tv_episode_results:
      source === 'imdb_id' ? findEpisode(catalogue, id.toLowerCase(), persian) : [],
    person_results: [],
  };
}

/** An episode's IMDb id is that of its series, followed by season and episode in two digits each. */
function findEpisode(catalogue: Catalogue, id: string, persian: boolean) {
  const [, seriesId, season, number] = /^(tt\d+)(\d\d)(\d\d)$/.exec(id) ?? [];
  const series = catalogue.allSeries.find((entry) => seriesId && entry.imdbId === seriesId);
  const episode = series?.seasons
    .find((entry) => entry.number === Number(season))
    ?.episodes.find((entry) => entry.number === Number(number));
  if (!series || !episode) return [];
  return [
    {
      show_id: series.id,
      season_number: episode.season,
      episode_number: tmdbNumberOf(series, episode),
      name: episodeNameOf(series, episode, persian),
      air_date: episode.airDate,
    },
  ];
}
