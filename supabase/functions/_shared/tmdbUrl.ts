/** Plain segments between single slashes: no other host, no "..", no escapes. */
const PLACE = /^(\/[\w-]+)+$/;
const TITLE = /^\/(movie|tv)\/\d+$/;

/** Small parts of every title's details: the age ratings, and the ids that other sources know a series by. */
const ALWAYS_APPENDED = {
  movie: ['release_dates'],
  tv: ['content_ratings', 'external_ids'],
};

/** TMDB sends these only in the language of the request, unless others are named. */
const PARTS_BY_LANGUAGE = { images: 'include_image_language', videos: 'include_video_language' };

/**
 * The URL of a catalogue path; null for a path that could escape the base URL. A title's details
 * always include the small parts above, and appended pictures and videos come in English too.
 */
export function tmdbUrl(base: string, path: unknown): URL | null {
  if (typeof path !== 'string') return null;
  const [place = '', ...rest] = path.split('?');
  if (!PLACE.test(place)) return null;
  const address = new URL(base + place);
  address.search = rest.join('?');

  const query = address.searchParams;
  const kind = TITLE.exec(place)?.[1] as keyof typeof ALWAYS_APPENDED | undefined;
  const asked = query.get('append_to_response')?.split(',') ?? [];
  const parts = new Set([...asked, ...(kind ? ALWAYS_APPENDED[kind] : [])]);
  if (kind) query.set('append_to_response', [...parts].join(','));
  const languages = new Set([query.get('language')?.split('-')[0] ?? 'en', 'en', 'null']);
  for (const [part, parameter] of Object.entries(PARTS_BY_LANGUAGE)) {
    if (parts.has(part) && !query.has(parameter)) query.set(parameter, [...languages].join(','));
  }
  return address;
}
