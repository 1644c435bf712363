const twoDigits = (value: number) => String(value).padStart(2, '0');

/** S01E02 as screens show it; null for a whole title. Specials have season 0. */
export function episodeCode(
  season: number | null | undefined,
  episode: number | null | undefined,
): string | null {
  if (season == null || episode == null || (season === 0 && episode === 0)) return null;
  return `S${twoDigits(season)}E${twoDigits(episode)}`;
}
