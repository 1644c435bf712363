import { zonedWallClock, zonedWallClockToUtcIso } from '@/catalog/airStamps';

import type { Catalogue } from '../demo/catalogue/catalogue.ts';
import { dayOf, isoDay } from '../demo/catalogue/days.ts';
import { regularEpisodes } from '../demo/catalogue/schedule.ts';
import type { Episode, Series } from '../demo/catalogue/types.ts';

const TIME_ZONES: Record<string, string> = {
  US: 'America/New_York',
  GB: 'Europe/London',
  JP: 'Asia/Tokyo',
  KR: 'Asia/Seoul',
};

/** When an episode airs by the clocks of the network's country. */
function airTimeOf({ airDate, airsAt }: Episode, timeZone: string) {
  // Without an hour, the stamp is noon.
  const instant = airsAt ?? zonedWallClockToUtcIso(airDate, 12, 0, timeZone)!;
  const airstamp = instant.replace('.000Z', '+00:00');
  if (!airsAt) return { airdate: airDate, airtime: '', airstamp };
  const [date, airtime] = zonedWallClock(Date.parse(airsAt), timeZone).split('T');
  // What airs before 5:00 belongs to the evening before.
  const day = dayOf(new Date(date!)) - Number(airtime! < '05:00');
  return { airdate: isoDay(day), airtime, airstamp };
}

function episodesOf(series: Series) {
  const timeZone = TIME_ZONES[series.networks[0]!.country]!;
  return regularEpisodes(series).map((episode) => ({
    season: episode.season,
    number: episode.number,
    name: episode.name,
    ...airTimeOf(episode, timeZone),
  }));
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
  const shows = catalogue.allSeries.filter(({ isAtTvmaze }) => isAtTvmaze);
  if (path === '/lookup/shows') {
    const show = shows.find((series) => series.imdbId === url.searchParams.get('imdb'));
    // TVmaze sends its null with a 404, which a browser would log as an error for most series.
    return Response.json(show ? { id: show.id, name: show.name } : null);
  }
  const [, id, rest] = /^\/shows\/(\d+)(\/episodes)?$/.exec(path) ?? [];
  const show = shows.find((series) => String(series.id) === id);
  if (!show) return Response.json(null, { status: 404 });
  const episodes = episodesOf(show);
  if (rest) return Response.json(episodes);
  const isOut = ({ airstamp }: (typeof episodes)[number]) => Date.parse(airstamp) <= now.getTime();
  return Response.json({
    id: show.id,
    name: show.name,
    _embedded: {
      previousepisode: episodes.findLast(isOut),
      nextepisode: episodes.find((episode) => !isOut(episode)),
    },
  });
}
