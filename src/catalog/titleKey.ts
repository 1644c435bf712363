type Title = { mediaType?: string | null; tmdbId?: number | string | null };

/** Identifies a title: "movie:603". A film and a series may share an id. */
export function titleKey({ mediaType, tmdbId }: Title): string {
  return `${mediaType}:${tmdbId}`;
}

/** The `titleKey` of a library row; any other media type counts as a series. */
export function catalogLibraryKey(mediaType: string | null | undefined, tmdbId: number | null) {
  return titleKey({ mediaType: mediaType === 'movie' ? 'movie' : 'tv', tmdbId });
}
