import { share } from './random.ts';
import type { Group, OutsideRatings } from './types.ts';

/** Votes at IMDb by where a title comes from: fewest and most. */
const VOTES: Partial<Record<Group, [number, number]>> = {
  older: [900, 900_000],
  placed: [2_000, 400_000],
  'built-in': [700_000, 2_900_000],
  running: [1_500, 60_000],
  'in-cinemas': [400, 45_000],
  // Too few to trend; those that do are marked in their rows.
  digital: [120, 940],
};

type Rated = { group: Group; voteAverage: number; trending: boolean };

/** What the outside sites say, around the catalogue's own average. */
export function ratingsOf(title: Rated, ...parts: (string | number)[]): OutsideRatings {
  const around = (spread: number, site: string) =>
    title.voteAverage + (share(site, ...parts) - 0.5) * spread;
  const percent = (spread: number, site: string) =>
    Math.round(Math.min(99, Math.max(11, (around(spread, site) - 5) * 20 + 22)));
  const [fewest, most] = title.trending ? [3_400, 60_000] : (VOTES[title.group] ?? [150, 9_000]);
  const votes = Math.round(fewest * (most / fewest) ** share('votes', ...parts));
  return {
    imdbRating: tenths(Math.min(9.4, around(0.8, 'imdb'))),
    imdbVotes: votes,
    rtCritic: percent(2.2, 'critic'),
    rtAudience: percent(1.4, 'audience'),
    metacritic: Math.round(Math.min(97, Math.max(20, around(1.6, 'metacritic') * 10 - 3))),
    letterboxd: tenths(Math.min(9.3, around(0.9, 'letterboxd'))),
    cinemascore: null,
  };
}

export function tenths(value: number): number {
  return Math.round(value * 10) / 10;
}
