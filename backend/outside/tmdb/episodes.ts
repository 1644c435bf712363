import {
  creditRecords,
  episodeRecord,
  personRecord,
  seasonRecord,
  tmdbNumberOf,
} from './records.ts';
import type { RequestContext } from './tmdb.ts';
import { pickSome } from '../../demo/catalogue/random.ts';
import { stillPath } from '../../demo/catalogue/series.ts';
import { characterName } from '../../demo/catalogue/stories.ts';
import type { Episode, Series } from '../../demo/catalogue/types.ts';

/** A season with all its episodes; undefined for an unknown one. */
export function seasonDetails(series: Series, number: number, context: RequestContext) {
  const season = series.seasons.find((entry) => entry.number === number);
  if (!season) return undefined;
  const { episode_count: _, ...fields } = seasonRecord(series, season, context.persian);
  return {
    ...fields,
    episodes: season.episodes.map((episode) => wholeEpisode(series, episode, context)),
  };
}

/** An episode, or its credits or stills. */
export function episodeDetails(
  series: Series,
  season: number,
  number: number,
  part: string | undefined,
  context: RequestContext,
) {
  const episode = series.seasons
    .find((entry) => entry.number === season)
    ?.episodes.find((entry) => tmdbNumberOf(series, entry) === number);
  if (!episode) return undefined;
  if (part === 'credits') return episodeCredits(series, episode, context);
  if (part === 'images') return { stills: stillsOf(series, episode) };
  return wholeEpisode(series, episode, context);
}

/** On its own and in its season, an episode comes with those who are in no other. */
function wholeEpisode(series: Series, episode: Episode, context: RequestContext) {
  const { crew, guest_stars } = episodeCredits(series, episode, context);
  return { ...episodeRecord(series, episode, context.persian), crew, guest_stars };
}

function episodeCredits(series: Series, episode: Episode, { catalogue, persian }: RequestContext) {
  const key = `${series.id}-${episode.season}-${episode.number}`;
  const regulars = new Set(series.cast.map(({ person }) => person));
  const others = catalogue.people.filter((person) => !person.known && !regulars.has(person));
  return {
    ...creditRecords({ cast: series.cast.slice(0, 8), crew: series.crew.slice(0, 2) }, persian),
    guest_stars: pickSome(others, 2, 'guests', key).map((person, index) => ({
      ...personRecord(person, persian),
      character: characterName(person.gender, 'guest', key, index),
      order: 100 + index,
    })),
  };
}

/** Three stills; one episode has many more. */
function stillsOf(series: Series, episode: Episode) {
  if (!episode.stillPath) return [];
  const isWall = series.label === 'S07' && episode.season === 1 && episode.number === 3;
  return Array.from({ length: isWall ? 16 : 3 }, (_, index) => ({
    file_path: stillPath(series.id, episode.season, episode.number, index + 1),
    vote_average: 5.5 - index * 0.1,
  }));
}
