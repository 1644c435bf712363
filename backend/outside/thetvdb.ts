import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { regularEpisodes } from '../demo/catalogue/schedule.ts';
import { stillPath } from '../demo/catalogue/series.ts';
import type { Series } from '../demo/catalogue/types.ts';

const TOKEN = 'demo-thetvdb-token';
const UNAUTHORIZED = { status: 'failure', message: 'Unauthorized', data: null };

const PAGE = 500;

/** A series with TheTVDB's seasons, on which TV Time counts too. It divides long anime otherwise than TMDB. */
export function asAtTvdb(series: Series): Series {
  if (!series.seasonsAtTvdb) return series;
  const episodes = regularEpisodes(series);
  const seasons = series.seasonsAtTvdb.map((length, index) => ({
    number: index + 1,
    episodes: episodes
      .splice(0, length)
      .map((episode, place) => ({ ...episode, season: index + 1, number: place + 1 })),
  }));
  return { ...series, seasons };
}

/** TheTVDB, version 4: a login, the episodes, and the stills of the one series that has none at TMDB. */
export async function handleThetvdb(
  catalogue: Catalogue,
  request: Request,
  url: URL,
  path: string,
): Promise<Response> {
  if (path === '/login' && request.method === 'POST') {
    return Response.json({ status: 'success', data: { token: TOKEN } });
  }
  if (request.headers.get('authorization') !== `Bearer ${TOKEN}`)
    return Response.json(UNAUTHORIZED, { status: 401 });
  const [, id] = /^\/series\/(\d+)\/episodes\/default$/.exec(path) ?? [];
  const series = catalogue.allSeries.find((entry) => String(entry.tvdbId) === id);
  if (!series)
    return Response.json({ status: 'failure', message: 'Not Found', data: null }, { status: 404 });
  const wanted = url.searchParams.get('season');
  const episodes = asAtTvdb(series)
    .seasons.filter((season) => wanted === null || String(season.number) === wanted)
    .flatMap((season) => season.episodes);
  const page = Number(url.searchParams.get('page'));
  const next = episodes.length > (page + 1) * PAGE ? `${url.pathname}?page=${page + 1}` : null;
  return Response.json({
    status: 'success',
    data: {
      episodes: episodes
        .slice(page * PAGE, (page + 1) * PAGE)
        .map(({ season, number, name, airDate }) => ({
          seasonNumber: season,
          number,
          name,
          aired: airDate,
          image:
            series.label === 'S04'
              ? `${url.origin}/images/tmdb/t/p/w300${stillPath(series.id, season, number, 1)}`
              : null,
        })),
    },
    links: { next },
  });
}
