/*
 * Derives AniList-like entries from the series of a catalogue. Three entries are fixed and the
 * rest come from thisSeason; all of them pass through entry, which takes defaults from a series
 * and lets the given fields replace them. The catalogue must already answer byLabel and seriesOf,
 * so this runs after its titles are labelled.
 */
import type { Catalogue } from './catalogue.ts';
import { share } from './random.ts';
import type { Series } from './types.ts';

type AnimeSeason = 'WINTER' | 'SPRING' | 'SUMMER' | 'FALL';

/** An entry as AniList keeps it: its own id, and several for a series that ran in parts. */
export type AnimeEntry = {
  id: number;
  idMal: number;
  /** The series in this catalogue; null for entries that match nothing. */
  tmdbId: number | null;
  english: string | null;
  romaji: string | null;
  native: string | null;
  synonyms: string[];
  episodes: number;
  averageScore: number | null;
  popularity: number;
  season: AnimeSeason;
  seasonYear: number;
  startDate: string;
  studio: string;
  /**
   * Holds the id of another entry, not a tmdbId: entry 27 points to 210028, which is entry 28.
   */
  sequelId: number | null;
};

const FIRST_ID = 210_000;
const STUDIO = 'Paper Crane Animation';

/** The season that a date belongs to. */
function animeSeasonOf(date: string): { season: AnimeSeason; seasonYear: number } {
  // Months 1 to 3 give quarter 0, WINTER, and 10 to 12 give quarter 3, FALL. December therefore
  // stays in FALL of its own year.
  const quarter = Math.floor((Number(date.slice(5, 7)) - 1) / 3);
  const season = (['WINTER', 'SPRING', 'SUMMER', 'FALL'] as const)[quarter]!;
  return { season, seasonYear: Number(date.slice(0, 4)) };
}

/** Two series with scores, one of them in two parts, and the ten entries of this season. */
export function makeAnime(catalogue: Catalogue): AnimeEntry[] {
  const tanuki = catalogue.byLabel('S09');
  const brigade = catalogue.byLabel('S27');
  // The thirteenth episode opens the second part, as the first entry covers 12. The first season
  // of S27 needs at least 13 episodes for this.
  const secondHalf = brigade.seasons[0]!.episodes[12]!;
  return [
    entry(9, tanuki, { romaji: 'Karakuri Tanuki', averageScore: 81, popularity: 64_200 }),
    entry(27, brigade, {
      romaji: 'Soratou Ryodan',
      episodes: 12,
      averageScore: 86,
      popularity: 118_400,
      sequelId: FIRST_ID + 28,
    }),
    entry(28, brigade, {
      english: `${brigade.name} Part 2`,
      romaji: 'Soratou Ryodan Part 2',
      native: `${brigade.originalName} 第2クール`,
      synonyms: [],
      episodes: 12,
      averageScore: 88,
      popularity: 97_300,
      startDate: secondHalf.airDate,
      ...animeSeasonOf(secondHalf.airDate),
    }),
    ...thisSeason(catalogue),
  ];
}

function thisSeason(catalogue: Catalogue): AnimeEntry[] {
  // The UTC day, so the season does not depend on the time zone of the machine.
  const today = catalogue.start.toISOString().slice(0, 10);
  const now = animeSeasonOf(today);
  // Skips the first premiere and takes up to seven, numbered 101 to 107; with the three entries
  // after them that makes ten.
  const matched = catalogue.seriesOf('anime-premiere').slice(1, 8);
  // The Japanese animation among the older series that started last. ISO dates compare correctly
  // as strings, and on a tie the earlier one in the list stays. With no candidate, reduce throws,
  // as it has no initial value.
  const older = catalogue
    .seriesOf('older')
    .filter(({ language, genres }) => language === 'ja' && genres.includes('animation'))
    .reduce((last, series) => (series.firstAirDate > last.firstAirDate ? series : last));
  // Removes the link and the English name but leaves the start date and episode count of the
  // series. Entry 109 can then be known only by its romaji and native names, and entry 110 has no
  // name at all.
  const unmatched = { tmdbId: null, english: null, synonyms: [], ...now };
  return [
    ...matched.map((series, index) => entry(101 + index, series, now)),
    // TMDB has a later season under the name and the year of its series.
    entry(108, older, {
      english: `${older.name} Season 2`,
      romaji: `${older.name} 2nd Season`,
      native: `${older.originalName} 第2期`,
      startDate: matched[0]!.firstAirDate,
      ...now,
    }),
    entry(109, matched[0]!, { ...unmatched, romaji: 'Yoru no Tegami', native: '夜の手紙' }),
    entry(110, matched[1]!, { ...unmatched, romaji: null, native: null }),
  ];
}

function entry(number: number, series: Series, fields: Partial<AnimeEntry>): AnimeEntry {
  // The fields are spread last, so even a null in them replaces a default. The season is worked
  // out from the first air date of the series, not from a startDate in the fields; whoever passes
  // another startDate must pass its season too.
  return {
    id: FIRST_ID + number,
    idMal: 50_000 + number,
    tmdbId: series.id,
    english: series.name,
    romaji: series.name,
    native: series.originalName,
    synonyms: series.nameFa ? [series.nameFa] : [],
    episodes: series.seasons.at(-1)!.episodes.length,
    averageScore: null,
    popularity: Math.round(2_000 + share('anime', number) * 40_000),
    startDate: series.firstAirDate,
    ...animeSeasonOf(series.firstAirDate),
    studio: STUDIO,
    sequelId: null,
    ...fields,
  };
}
