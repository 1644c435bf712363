/** Plain segments between single slashes: no other host, no "..", no escapes. */
const PLACE = /^(\/[\w-]+)+$/;
const TITLE = /^\/(movie|tv)\/\d+$/;

/** Parts that the title page takes the age rating from. */
const CERTIFICATES = { movie: 'release_dates', tv: 'content_ratings' };

/**
 * The URL of a catalogue path; null for a path that could escape the base URL. A title's details
 * always include its age ratings.
 */
export function tmdbUrl(base: string, path: unknown): URL | null {
  if (typeof path !== 'string') return null;
  const [place = '', ...query] = path.split('?');
  if (!PLACE.test(place)) return null;
  const address = new URL(base + place);
  address.search = query.join('?');

  const kind = TITLE.exec(place)?.[1] as keyof typeof CERTIFICATES | undefined;
  if (kind) {
    const parts = address.searchParams.get('append_to_response')?.split(',') ?? [];
    const appended = new Set([...parts, CERTIFICATES[kind]]);
    address.searchParams.set('append_to_response', [...appended].join(','));
  }
  return address;
}
