import { networks } from './companies.ts';
import { dayOf, instantOn, isoDay, type Day } from './days.ts';
import { between, hash, pick, share } from './random.ts';
import { tenths } from './ratings.ts';
import { airDays, availableFrom, soonAfter } from './schedule.ts';
import { storyOf } from './stories.ts';
import type { SeriesRow } from './tables/rows.ts';
import { episodeNames } from './tables/storyWords.ts';
import { titleFields, type Place } from './titles.ts';
import type { Episode, Season, Series } from './types.ts';

/** One vote for each step of the app's colour scale, for the series that shows them all. */
const VOTES_IN_ALL_COLOURS = [9.3, 8.7, 8.2, 7.5, 6.4, 5.1];

export function makeSeries(row: SeriesRow, place: Place, start: Date): Series {
  const days = airDays(row, start);
  const first = days[0]![0]!;
  const fields = titleFields(row, place, 'tv', first <= dayOf(start));
  const runtime = row.runtime ?? (/comedy|animation/.test(row.genres) ? 24 : 45);
  const make = (season: number, number: number, day: Day) =>
    makeEpisode(row, { ...fields, runtime }, season, number, day, start);
  const seasons: Season[] = days.map((season, index) => ({
    number: index + 1,
    episodes: season.map((day, episode) => make(index + 1, episode + 1, day)),
  }));
  if (row.specials) {
    const before = days.at(-1)![0]! - 40;
    const numbers = Array.from({ length: row.specials }, (_, index) => index + 1);
    seasons.unshift({ number: 0, episodes: numbers.map((n) => make(0, n, before + n * 7)) });
  }
  return {
    ...fields,
    mediaType: 'tv',
    firstAirDate: isoDay(first),
    status: row.status ?? (row.year ? 'Ended' : 'Returning Series'),
    type: row.type ?? typeOf(row.genres),
    networks: [
      row.network
        ? networks[row.network]
        : pick([networks.harbour, networks.kestrel, networks.lumen], 'network', place.id),
    ],
    runtime,
    seasons,
    countsOn: row.countsOn ?? false,
    isAtTvmaze: row.airTime !== undefined,
    seasonsAtTvdb: row.seasonsAtTvdb ?? null,
  };
}

function typeOf(genres: string): Series['type'] {
  if (genres.includes('talk')) return 'Talk Show';
  if (genres.includes('reality')) return 'Reality';
  return genres.startsWith('documentary') ? 'Documentary' : 'Scripted';
}

/** In Japan a day begins at 15:00 UTC. */
function airingOn(day: Day, { airTime = '', network }: SeriesRow): string {
  const isDayBefore = network === 'tori' && airTime >= '15:00';
  return instantOn(isDayBefore ? day - 1 : day, airTime);
}

function makeEpisode(
  row: SeriesRow,
  series: Pick<Series, 'id' | 'label' | 'genres' | 'voteAverage' | 'runtime'>,
  season: number,
  number: number,
  day: Day,
  start: Date,
): Episode {
  const key = `${series.id}-${season}-${number}`;
  const isSoon = row.soon?.[0] === season && row.soon[1] === number;
  const airDate = isoDay(day);
  const airsAt = isSoon ? soonAfter(start).toISOString() : row.airTime ? airingOn(day, row) : null;
  const isPlain = row.plainEpisodeNames || row.nameFa;
  const isFinale = number === row.seasons[season - 1];
  const name = episodeNames[(hash('names', series.id, season) + number * 7) % episodeNames.length]!;
  return {
    season,
    number,
    name: isPlain ? `Episode ${number}` : name,
    nameFa: persianEpisodeName(number),
    // Computed on demand: there are thousands, and few are ever read.
    get overview() {
      return storyOf(series.genres, 'episode', key).overview;
    },
    get overviewFa() {
      return storyOf(series.genres, 'episode', key).overviewFa;
    },
    airDate,
    airsAt,
    runtime: series.runtime + between(-3, 4, 'runtime', key) + (isFinale ? 21 : 0),
    ...votesOf(series, season, number, availableFrom({ airDate, airsAt }) <= start.getTime()),
    stillPath: hasStill(row, series.label, season, number)
      ? stillPath(series.id, season, number, 1)
      : null,
  };
}

/** As TMDB names an episode without a translation. */
export function persianEpisodeName(number: number): string {
  return `قسمت ${persianNumber(number)}`;
}

export function persianNumber(number: number): string {
  return String(number).replace(/\d/g, (digit) => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)]!);
}

function votesOf(
  series: Pick<Series, 'id' | 'label' | 'voteAverage'>,
  season: number,
  number: number,
  isOut: boolean,
): Pick<Episode, 'voteAverage' | 'voteCount'> {
  if (series.label === 'S07') {
    // An episode that nobody can have seen yet, with a vote all the same.
    if (season === 3 && number === 7) return { voteAverage: 1, voteCount: 1 };
    const step = (season * 5 + number) % VOTES_IN_ALL_COLOURS.length;
    if (isOut) return { voteAverage: VOTES_IN_ALL_COLOURS[step]!, voteCount: 140 + number };
  }
  if (!isOut) return { voteAverage: 0, voteCount: 0 };
  const key = `${series.id}-${season}-${number}`;
  return {
    voteAverage: tenths(Math.min(9.6, series.voteAverage + (share('vote', key) - 0.4) * 1.6)),
    voteCount: between(12, 380, 'votes', key),
  };
}

function hasStill(row: SeriesRow, label: string, season: number, number: number): boolean {
  return !row.noStills && !(label === 'S07' && season === 1 && number === 4);
}

export function stillPath(id: number, season: number, number: number, picture: number): string {
  return `/s-${id}-${season * 100_000 + number * 100 + picture}.jpg`;
}
