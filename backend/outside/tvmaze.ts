import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { scheduleAt } from '../demo/catalogue/schedule.ts';
import type { Episode, Series } from '../demo/catalogue/types.ts';

/** The series whose air times TVmaze knows; it calls them by the catalogue's own ids. */
function knownSeries(catalogue: Catalogue): Series[] {
  return catalogue.allSeries.filter((series) => series.seasons.at(-1)!.episodes[0]!.airsAt);
}

function episodeOf(episode: Episode) {
  return {
    season: episode.season,
    number: episode.number,
    name: episode.name,
    airdate: episode.airDate,
    airtime: episode.airsAt!.slice(11, 16),
    airstamp: episode.airsAt!.replace('.000Z', '+00:00'),
  };
}

/** TVmaze answers an address 20 times at once and then twice a second; it refuses the rest. */
const MAX_CALLS = 20;
const CALLS_PER_SECOND = 2;

export function tvmazeService(catalogue: Catalogue, now: () => Date, limitsCalls = false) {
  let left = MAX_CALLS;
  let countedAt = now().getTime();
  return (_request: Request, url: URL, path: string): Response => {
    const seconds = (now().getTime() - countedAt) / 1000;
    left = Math.min(MAX_CALLS, left + seconds * CALLS_PER_SECOND);
    countedAt = now().getTime();
    if (limitsCalls && left < 1) return new Response(null, { status: 429 });
    left -= 1;
    return answer(catalogue, url, path, now());
  };
}

function answer(catalogue: Catalogue, url: URL, path: string, now: Date): Response {
  const shows = knownSeries(catalogue);
  if (path === '/lookup/shows') {
    const show = shows.find((series) => series.imdbId === url.searchParams.get('imdb'));
    // TVmaze sends its null with a 404, which a browser would log as an error for most series.
    return Response.json(show ? { id: show.id, name: show.name } : null);
  }
  const [, id, rest] = /^\/shows\/(\d+)(\/episodes)?$/.exec(path) ?? [];
  const show = shows.find((series) => String(series.id) === id);
  if (!show) return Response.json(null, { status: 404 });
  if (rest) return Response.json(show.seasons.flatMap((season) => season.episodes).map(episodeOf));
  const { last, next } = scheduleAt(show, now);
  return Response.json({
    id: show.id,
    name: show.name,
    _embedded: {
      ...(last && { previousepisode: episodeOf(last) }),
      ...(next && { nextepisode: episodeOf(next) }),
    },
  });
}
