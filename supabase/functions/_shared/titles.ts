import type { Names } from './matching.ts';
import type { Fields } from './members.ts';

export const ANIMATION_GENRE = 16;

/** What the app sends to identify a title. */
export type TitleFacts = { mediaType: 'movie' | 'tv'; names: Names; genres: number[] };

function text(value: unknown): string | null {
  return typeof value === 'string' && value.trim() ? value.trim() : null;
}

/** The original name comes first: the other may be translated. */
export function titleFacts(body: Fields): TitleFacts {
  return {
    mediaType: body.media_type === 'movie' ? 'movie' : 'tv',
    names: {
      titles: [text(body.original_title), text(body.title)],
      year: Number(text(body.release_date)?.slice(0, 4)) || null,
    },
    genres: Array.isArray(body.genre_ids) ? body.genre_ids.map(Number) : [],
  };
}

/** With unknown genres, the source decides. */
export function isNoAnime({ genres }: TitleFacts): boolean {
  return genres.length > 0 && !genres.includes(ANIMATION_GENRE);
}
