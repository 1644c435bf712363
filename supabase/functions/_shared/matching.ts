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

/** Searches for each name in turn until one matches. */
export async function searchMatch<T>(
  wanted: Names,
  search: (title: string) => Promise<T[]>,
  namesOf: (candidate: T) => Names,
): Promise<T | null> {
  for (const title of new Set(wanted.titles)) {
    const match = title ? findMatch(wanted, await search(title), namesOf) : null;
    if (match) return match;
  }
  return null;
}
