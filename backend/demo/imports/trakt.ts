import { regularEpisodes, samplePool, zip } from './formats.ts';
import { tmdbNumberOf } from '../../outside/tmdb/records.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { Episode, Film, Series } from '../catalogue/types.ts';
import { daysAgo } from '../moments.ts';

/** What was watched at an unknown date has this one. */
const UNKNOWN_DATE = '1970-01-01T00:00:00.000Z';

const record = (title: Film | Series) => ({ title: title.name, ids: { tmdb: title.id } });

export function traktZip(catalogue: Catalogue): Uint8Array {
  const pool = samplePool(catalogue);
  const at = (index: number) => daysAgo(catalogue.start, 90 - index);
  const rated = (index: number) => ({ rating: 6 + (index % 5), rated_at: at(index) });
  const films = pool.films.slice(20, 32);
  const shows = pool.placedSeries('04 16 21 24 25 36');
  const watched = (series: Series, episodes: Episode[]) =>
    episodes.map((episode) => ({
      show: record(series),
      // Trakt takes over TMDB's numbers.
      episode: { season: episode.season, number: tmdbNumberOf(series, episode) },
    }));

  // 14 + 12 + 14 + 6 + 11 + 20 episodes, two specials and a repeat.
  const counts = [14, 12, 14, 6, 11, 20];
  const episodes = shows.flatMap((series, index) =>
    watched(series, regularEpisodes(series).slice(0, counts[index])),
  );
  const withSpecials = catalogue.byLabel('S04');
  const specials = withSpecials.seasons.find((season) => season.number === 0)?.episodes ?? [];
  const events = [...episodes, ...watched(withSpecials, specials), ...episodes.slice(0, 1)];

  const ratedFilms = films.slice(0, 7).map((film, index) => ({
    movie: record(film),
    ...rated(index),
    ...(index === 0 && { rating: 7.6 }),
  }));

  // Trakt numbers the files of a list with more than 250 entries.
  const files = {
    'ratings-movies-1': ratedFilms.slice(0, 4),
    'ratings-movies-2': [
      ...ratedFilms.slice(4),
      { movie: { title: 'Quokka Nights', ids: { tmdb: null } }, ...rated(7) },
    ],
    'ratings-shows': shows
      .slice(0, 4)
      .map((show, index) => ({ show: record(show), ...rated(index) })),
    'ratings-episodes': episodes.slice(0, 6).map((watch, index) => ({ ...watch, ...rated(index) })),
    'watched-movies': films.map((film, index) => ({
      movie: record(film),
      plays: 1,
      last_watched_at: index < 10 ? at(index) : UNKNOWN_DATE,
    })),
    'watched-shows': shows.map((show, index) => ({
      show: { ...record(show), aired_episodes: regularEpisodes(show).length },
      plays: counts[index],
      last_watched_at: at(events.length),
    })),
    'watched-history-1': events.map((watch, index) => ({
      type: 'episode',
      ...watch,
      watched_at: watch.episode.season ? at(index) : UNKNOWN_DATE,
    })),
    'lists-watchlist-1': pool.films
      .slice(32, 36)
      .map((film) => ({ type: 'movie', movie: record(film) })),
    'lists-watchlist-2': pool.series
      .slice(0, 2)
      .map((show) => ({ type: 'show', show: record(show) })),
    'user-profile': { username: 'sample' },
  };
  return zip(
    Object.fromEntries(
      Object.entries(files).map(([name, content]) => [`${name}.json`, JSON.stringify(content)]),
    ),
  );
}
