/** A title as some source names it. Unknown parts are null. */
export type Names = { titles: (string | null | undefined)[]; year: number | null | undefined };

/** Letters and digits alone, with Arabic and Persian forms of one letter made equal. */
export function plain(title: string): string {
  return title
    .normalize('NFKD')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]/gu, '')
    .replace(/[يى]/g, 'ی')
    .replace(/ك/g, 'ک');
}

function plainTitles(names: Names): string[] {
  return names.titles.map((title) => plain(title ?? '')).filter(Boolean);
}

/**
 * The first candidate with the same name and about the same year; else the first of exactly the
 * same year where one name contains the other, as sources differ in subtitles.
 */
export function findMatch<T>(wanted: Names, candidates: T[], namesOf: (candidate: T) => Names) {
  const titles = plainTitles(wanted);
  const known = candidates.map((candidate) => {
    const names = namesOf(candidate);
    const apart = wanted.year && names.year ? Math.abs(wanted.year - names.year) : null;
    return { candidate, titles: plainTitles(names), apart };
  });
  const match =
    known.find(
      (one) => (one.apart ?? 0) <= 1 && one.titles.some((title) => titles.includes(title)),
    ) ??
    known.find(
      (one) =>
        one.apart === 0 &&
        one.titles.some((title) =>
          titles.some((own) => title.includes(own) || own.includes(title)),
        ),
    );
  return match?.candidate ?? null;
}

/** "2nd Season", "Season 2 Part 1", "The Final Season", "III" or "第2期", with all that follows. */
const SEASON =
  /[\s:-]+((the )?(final|second|third|fourth|\d+(st|nd|rd|th)) season|(season|part|cour) \d|I{2,3}$|IV$|第\s*\d+\s*[期部ク]).*/i;

/** The names of the series that a season belongs to; none where no season is named. */
export function withoutSeason({ titles, year }: Names): Names {
  const seasons = titles.filter((title) => title && SEASON.test(title));
  return { titles: seasons.map((title) => title?.replace(SEASON, '')), year };
}

/** Of the candidates with the same name, the last that had begun by then. */
export function findEarlier<T>(wanted: Names, candidates: T[], namesOf: (candidate: T) => Names) {
  const titles = plainTitles(wanted);
  const yearOf = (candidate: T) => namesOf(candidate).year ?? Infinity;
  const [last] = candidates
    .filter((candidate) => yearOf(candidate) <= (wanted.year ?? 0))
    .filter((candidate) => plainTitles(namesOf(candidate)).some((title) => titles.includes(title)))
    .sort((one, other) => yearOf(other) - yearOf(one));
  return last ?? null;
}

/** Searches for each name in turn until one matches. */
export async function searchMatch<T>(
  wanted: Names,
  search: (title: string) => Promise<T[]>,
  namesOf: (candidate: T) => Names,
  find: typeof findMatch<T> = findMatch,
): Promise<T | null> {
  for (const title of new Set(wanted.titles)) {
    const match = title ? find(wanted, await search(title), namesOf) : null;
    if (match) return match;
  }
  return null;
}
