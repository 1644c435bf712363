/*
 * Loads the member's genre counts from the backend and turns them into what a chart and a chip
 * list need. `fetchTasteProfile` passes the raw answer through `normalizeTasteProfile`, and
 * `buildTasteView` then derives a view for one scope without another request. The order of
 * `genres` in the profile matters, because it picks the colour of genres that have none of their
 * own.
 */
import { supabase } from '@/core/backend/supabase';
import { clamp } from '@/core/values/clamp';
import { compareTexts } from '@/core/values/compareTexts';
import { listOf, numberOf, recordOf, textOf } from '@/core/values/jsonValues';
import type { IconName } from '@/ui/iconName';

export const TASTE_SCOPES = ['all', 'movie', 'tv'] as const;
export type TasteScope = (typeof TASTE_SCOPES)[number];

export type TasteProfile = {
  moviesWatched: number;
  episodesWatched: number;
  uniqueGenres: number;
  /** 0 to 99. */
  diversityScore: number;
  /**
   * Keep the order as it came: `buildTasteView` uses the position for the fallback colour.
   */
  genres: ({ name: string } & Record<TasteScope, number>)[];
};

type RankedGenre = { name: string; count: number; color: string; icon: IconName };
type TopGenre = RankedGenre & { pct: number };

/**
 * `slices`, `top` and `favorite` come from the first `topN` genres, and `chips` from the first
 * `chipN`. `totalWeight` and `uniqueInScope` cover the whole scope.
 */
export type TasteView = {
  slices: { key: string; value: number; color: string }[];
  top: TopGenre[];
  favorite: TopGenre | null;
  totalWeight: number;
  uniqueInScope: number;
  chips: RankedGenre[];
  moreCount: number;
};

/**
 * Names must match exactly, including case. In a Map, a name such as 'constructor' finds nothing,
 * where a plain object would return an inherited property.
 */
const GENRE_COLORS = new Map(
  Object.entries({
    Action: '#F7C81D',
    Adventure: '#FF8A3D',
    Animation: '#5B8DEF',
    Comedy: '#3DCB82',
    Crime: '#8E8E99',
    Documentary: '#6B8E9F',
    Drama: '#5B8DEF',
    Family: '#3DCB82',
    Fantasy: '#C084FC',
    Kids: '#3DCB82',
    History: '#B8956C',
    Horror: '#E5484D',
    Music: '#F472B6',
    Mystery: '#818CF8',
    Romance: '#E5484D',
    'Sci-Fi': '#3DCB82',
    Thriller: '#FF8A3D',
    War: '#A1A1AA',
    Western: '#B8956C',
    Reality: '#F7C81D',
  }),
);

const FALLBACK_COLORS = [
  '#F7C81D',
  '#5B8DEF',
  '#3DCB82',
  '#FF8A3D',
  '#E5484D',
  '#C084FC',
  '#818CF8',
];

const GENRE_ICONS = new Map(
  Object.entries<IconName>({
    Action: 'flash-outline',
    Adventure: 'compass-outline',
    Animation: 'color-palette-outline',
    Comedy: 'happy-outline',
    Crime: 'shield-outline',
    Documentary: 'newspaper-outline',
    Drama: 'easel-outline',
    Family: 'people-outline',
    Fantasy: 'color-wand-outline',
    Kids: 'happy-outline',
    History: 'library-outline',
    Horror: 'skull-outline',
    Music: 'musical-notes-outline',
    Mystery: 'search-outline',
    Romance: 'heart-outline',
    'Sci-Fi': 'rocket-outline',
    Thriller: 'eye-outline',
    War: 'flag-outline',
    Western: 'sunny-outline',
    Reality: 'videocam-outline',
  }),
);

/** `index` is the genre's position in the profile, so that its colour is the same in every scope. */
export function genreColor(name: string, index = 0): string {
  // The remainder wraps round the seven colours, so position 9 gets the one at index 2. It stays
  // in range for whole numbers from 0 up, which is what the `!` relies on.
  return GENRE_COLORS.get(name) ?? FALLBACK_COLORS[index % FALLBACK_COLORS.length]!;
}

function genreIcon(name: string): IconName {
  return GENRE_ICONS.get(name) ?? 'film-outline';
}

/**
 * Accepts whatever the backend sent. A genre is kept only if its trimmed name isn't empty and at
 * least one scope has a count above 0, so null entries drop out here.
 */
export function normalizeTasteProfile(raw: unknown): TasteProfile {
  const fields = recordOf(raw);
  const genres = listOf(fields.genres)
    .map(recordOf)
    .map((genre) => ({
      name: textOf(genre.name).trim(),
      all: numberOf(genre.all),
      movie: numberOf(genre.movie),
      tv: numberOf(genre.tv),
    }))
    .filter((genre) => genre.name && TASTE_SCOPES.some((scope) => genre[scope] > 0));
  // With `||`, a count of 0 also falls back to the number of genres kept.
  return {
    moviesWatched: numberOf(fields.movies_watched),
    episodesWatched: numberOf(fields.episodes_watched),
    uniqueGenres: numberOf(fields.unique_genres) || genres.length,
    diversityScore: clamp(numberOf(fields.diversity_score), 0, 99),
    genres,
  };
}

/**
 * A backend error rejects the promise instead of giving an empty profile, so the caller has to
 * handle it.
 */
export async function fetchTasteProfile(): Promise<TasteProfile> {
  const { data } = await supabase.rpc('get_my_taste_profile').throwOnError();
  return normalizeTasteProfile(data);
}

export function buildTasteView(
  profile: TasteProfile | null | undefined,
  scope = 'all',
  { topN = 5, chipN = 4 } = {},
): TasteView {
  // An unknown scope is read as 'all'.
  const column = scope === 'movie' || scope === 'tv' ? scope : 'all';
  // Colours are given out before filtering and sorting, while `position` is still the place in the
  // profile. Doing it later would change a genre's colour with the scope. Equal counts are ordered
  // by name.
  const ranked = (profile?.genres ?? [])
    .map(({ name, ...counts }, position) => ({
      name,
      count: counts[column],
      color: genreColor(name, position),
      icon: genreIcon(name),
    }))
    .filter(({ count }) => count > 0)
    .sort((a, b) => b.count - a.count || compareTexts(a.name, b.name));
  // The total includes genres beyond `topN`, so the percentages of `top` may add up to less than
  // 100. It is 0 only when `ranked` is empty, and then nothing is divided by it.
  const totalWeight = ranked.reduce((sum, { count }) => sum + count, 0);
  const top = ranked
    .slice(0, topN)
    .map((genre) => ({ ...genre, pct: Math.round((genre.count * 100) / totalWeight) }));
  const chips = ranked.slice(0, chipN);
  // `moreCount` is counted from the chips, not from `top`: three genres with `chipN` 2 leave 1.
  return {
    slices: top.map(({ name, count, color }) => ({ key: name, value: count, color })),
    top,
    favorite: top[0] ?? null,
    totalWeight,
    uniqueInScope: ranked.length,
    chips,
    moreCount: ranked.length - chips.length,
  };
}
