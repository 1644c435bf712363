import { csv, regularEpisodes, releaseYear, samplePool, zip } from './formats.ts';
import { asAtTvdb } from '../../outside/thetvdb.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { Film, Series } from '../catalogue/types.ts';
import { uuid } from '../ids.ts';
import { KETTLE_COMMENT } from '../mina/opinions.ts';
import { daysAgo } from '../moments.ts';

const UNKNOWN_SHOWS = ['Zebra Crossing Diaries', 'Quokka Nights', 'My Home Videos 2014'];
const KNOWN_SHOWS = 53;
const FILMS = 54;
const SEEN_FILMS = 30;
const DAYS = 400;

const EPISODE_COMMENTS = [
  'What a way to begin.',
  'I had to watch the last scene twice.',
  'Slow, but it pays off.',
  'She said "trust me", and I did.',
  'The music in this one!',
  'Best episode so far.',
];

/** Two series share a name; the export tells the American one by its country. */
const nameOf = (series: Series) => (series.label === 'S31' ? `${series.name} (US)` : series.name);

/** Given up after a season, and finished: the export tells neither from the other. */
const STOPPED = ['S16', 'S17'];

const isStopped = ({ label }: Series) => STOPPED.includes(label);

/** A season of most series, and all but the last five episodes of a long anime. */
function seenEpisodes(series: Series) {
  const episodes = regularEpisodes(series);
  if (series.seasonsAtTvdb) return episodes.slice(0, -5);
  return episodes.filter(({ season }) => season === 1).slice(0, 12);
}

/** One viewer's history: an episode or more on each of the last 400 days. */
function history(catalogue: Catalogue) {
  const pool = samplePool(catalogue);
  const stamp = (days: number, minutes = 60) =>
    daysAgo(catalogue.start, days, minutes).slice(0, 19).replace('T', ' ');
  const placed = pool.placedSeries('03 04 05 15 16 17 18 19 20 21 23 24 25 27 28 31 32 37');
  const shows = [...placed, ...pool.series].slice(0, KNOWN_SHOWS).map(asAtTvdb);
  // The last show is only followed. The newest are watched last, so after they have aired.
  const episodes = shows
    .slice(0, -1)
    .sort((one, other) => one.firstAirDate.localeCompare(other.firstAirDate))
    .flatMap((series) => seenEpisodes(series).map((episode) => ({ series, episode })));
  const watches = episodes.map((watch, index) => ({
    ...watch,
    at: stamp(DAYS - Math.floor((index * DAYS) / episodes.length), 60 + index / 60),
  }));
  const films = [...pool.placedFilms('28 10 11 15 16'), ...pool.films]
    .slice(0, FILMS - 1)
    .concat(pool.placedFilms('23'))
    .map((film, index) => ({ film, seenAt: index < SEEN_FILMS ? stamp(5 + index * 12) : null }));
  return { shows, watches, films, stamp };
}

/** The service's own id, which a list has in place of a film's name. */
const uuidOf = (title: Film | Series) => uuid('tvtime', title.label);

const typeOf = ({ mediaType }: Film | Series) => (mediaType === 'tv' ? 'series' : 'movie');

/** Lists come in one of two forms. */
const objectsById = (titles: (Film | Series)[], createdAt: string) =>
  `[${titles
    .map((title) => {
      const ids = `id:${title.tvdbId} type:${typeOf(title)} uuid:${uuidOf(title)}`;
      return `map[created_at:${createdAt} ${ids}]`;
    })
    .join(' ')}]`;
const namedObjects = (titles: (Film | Series)[]) =>
  JSON.stringify(
    titles.map((title) => ({ id: title.tvdbId, type: typeOf(title), name: title.name })),
  );

export function tvTimeZip(catalogue: Catalogue): Uint8Array {
  const { shows, watches, films, stamp } = history(catalogue);
  const seenOf = (show: Series) => watches.filter(({ series }) => series === show).length;
  const filmsFrom = (start: number, end: number) => films.slice(start, end).map(({ film }) => film);
  // Without the row of a film, nothing tells its name.
  const byId = [...shows.slice(3, 8), ...filmsFrom(6, 9), catalogue.byLabel('F24')];
  return zip({
    'user_tv_show_data.csv': csv('tv_show_name,nb_episodes_seen,is_followed', [
      ...shows.map((show) => [nameOf(show), seenOf(show), show.label === STOPPED[0] ? 0 : 1]),
      ...UNKNOWN_SHOWS.map((name) => [name, 3, 1]),
    ]),
    'tracking-prod-records-v2.csv': csv(
      'key,series_name,s_no,ep_no,created_at,s_id',
      watches.map(({ series, episode, at }, index) => [
        `watch-episode-${index}`,
        nameOf(series),
        episode.season,
        episode.number,
        at,
        series.tvdbId,
      ]),
    ),
    'tracking-prod-records.csv': csv(
      'uuid,movie_name,entity_type,type,created_at,release_date',
      films.map(({ film, seenAt }) => [
        uuidOf(film),
        film.name,
        'movie',
        seenAt ? 'watch' : 'towatch',
        seenAt ?? stamp(30),
        `${film.releaseDate} 00:00:00`,
      ]),
    ),
    'followed_tv_show.csv': csv('tv_show_id,tv_show_name,archived', [
      ...shows.map((show) => [show.tvdbId, nameOf(show), isStopped(show) ? 1 : 0]),
      ...UNKNOWN_SHOWS.map((name, index) => [index + 1, name, 0]),
    ]),
    'lists-prod-lists.csv': csv('name,description,is_public,objects', [
      ['Rainy Evenings', 'Tea, a blanket and these.', 'false', objectsById(byId, stamp(200))],
      ['Road Trip', 'For the back seat.', 'true', namedObjects([...filmsFrom(0, 6), shows[8]!])],
    ]),
    'episode_comment.csv': csv(
      'comment,tv_show_name,created_at,episode_season_number,episode_number',
      shows
        .slice(0, EPISODE_COMMENTS.length)
        .map((show, index) => [
          EPISODE_COMMENTS[index] ?? '',
          nameOf(show),
          stamp(1 + index),
          1,
          1 + (index % 4),
        ]),
    ),
    'show_comment.csv': csv('comment,tv_show_name,created_at', [
      [KETTLE_COMMENT, catalogue.byLabel('S18').name, stamp(128)],
      ['Better than the remake, and shorter.', catalogue.byLabel('S32').name, stamp(90)],
      ['I still hum the theme.', catalogue.byLabel('S25').name, stamp(60)],
    ]),
  });
}

const table = (rows: Record<string, string | number | boolean | null>[]) =>
  csv(
    Object.keys(rows[0] ?? {}).join(','),
    rows.map((row) => Object.values(row).map((field) => (field === null ? '' : String(field)))),
  );

/** What a browser extension saves: everything as JSON, and once more as CSV. */
export function tvTimeExtensionZip(catalogue: Catalogue): Uint8Array {
  const { shows, watches, films, stamp } = history(catalogue);
  const seen = new Map(watches.map(({ episode, at }) => [episode, at]));
  const created_at = stamp(DAYS);
  const series = shows.map((show) => ({
    uuid: `series-${show.id}`,
    id: { tvdb: show.tvdbId, imdb: show.imdbId },
    title: nameOf(show),
    status: isStopped(show) ? 'stopped' : 'continuing',
    created_at,
    seasons: show.seasons.map(({ number, episodes }) => ({
      number,
      is_specials: number === 0,
      episodes: episodes.map((episode) => ({
        number: episode.number,
        special: number === 0,
        is_watched: seen.has(episode),
        watched_at: seen.get(episode) ?? null,
      })),
    })),
  }));
  const movies = films.map(({ film, seenAt }) => ({
    uuid: `movie-${film.id}`,
    id: { tvdb: film.tvdbId, imdb: film.imdbId },
    title: film.name,
    year: Number(releaseYear(film)),
    created_at,
    is_watched: seenAt !== null,
    watched_at: seenAt,
  }));
  const episodes = series.flatMap((show) =>
    show.seasons.flatMap((season) =>
      season.episodes.map(({ number, ...episode }) => ({
        series_tvdb_id: show.id.tvdb,
        series_uuid: show.uuid,
        title: show.title,
        season: season.number,
        episode: number,
        ...episode,
      })),
    ),
  );
  return zip({
    'tvtime-series.json': JSON.stringify(series),
    'tvtime-movies.json': JSON.stringify(movies),
    'tvtime-series.csv': table(
      series.map(({ id, seasons, ...show }) => ({ tvdb_id: id.tvdb, imdb_id: id.imdb, ...show })),
    ),
    'tvtime-series-episodes.csv': table(episodes),
    'tvtime-movies.csv': table(
      movies.map(({ id, ...film }) => ({ tvdb_id: id.tvdb, imdb_id: id.imdb, ...film })),
    ),
  });
}

/** The single CSV file of another extension. */
export function tvTimeActivity(catalogue: Catalogue): string {
  const { shows, watches, films } = history(catalogue);
  const nothing = { season: null, episode: null, is_watched: null, watched_at: null, status: null };
  return table([
    ...films.map(({ film, seenAt }) => ({
      type: 'movie',
      tvdb_id: film.tvdbId,
      title: film.name,
      ...nothing,
      is_watched: seenAt !== null,
      watched_at: seenAt,
    })),
    ...watches.map(({ series, episode, at }) => ({
      type: 'episode',
      // That of the episode.
      tvdb_id: series.tvdbId * 100 + episode.number,
      title: nameOf(series),
      season: episode.season,
      episode: episode.number,
      is_watched: true,
      watched_at: at,
      status: 'continuing',
    })),
    ...shows.map((show) => ({
      type: 'show',
      tvdb_id: show.tvdbId,
      title: nameOf(show),
      ...nothing,
      status: isStopped(show) ? 'stopped' : 'continuing',
    })),
  ]);
}
