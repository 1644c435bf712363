import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { stillPath } from '../demo/catalogue/series.ts';

const TOKEN = 'demo-thetvdb-token';
const UNAUTHORIZED = { status: 'failure', message: 'Unauthorized', data: null };

/** TheTVDB, version 4: a login, and the stills of the one series that has none at TMDB. */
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
  const episodes = series.seasons
    .filter((season) => wanted === null || String(season.number) === wanted)
    .flatMap((season) => season.episodes);
  return Response.json({
    status: 'success',
    data: {
      episodes: episodes.map(({ season, number, name, airDate }) => ({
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
  });
}
