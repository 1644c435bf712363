/** Identifies a title: "movie:603". A film and a series may share an id. */
export function titleKey(
  mediaType: string | null | undefined,
  tmdbId: number | string | null | undefined,
): string {
  return `${mediaType === 'movie' ? 'movie' : 'tv'}:${tmdbId}`;
}
