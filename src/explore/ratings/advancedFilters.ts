import type { MediaType } from '@/core/backend/database';
import { numberOf } from '@/core/values/jsonValues';
import { formatCompact } from '@/ui/formatCompact';

// The labels made here are the same in every language.

/** The filters of the ratings browse; each is null while it is off. */
export type AdvancedFilters = {
  minImdb: number | null;
  minRt: number | null;
  minMetacritic: number | null;
  minLetterboxd: number | null;
  minVotes: number | null;
  year: number | null;
  mediaType: MediaType | null;
  genreId: string | null;
};

export type FilterKey = keyof AdvancedFilters;
export type FilterValue = AdvancedFilters[FilterKey];

export const EMPTY_ADVANCED_FILTERS: AdvancedFilters = {
  minImdb: null,
  minRt: null,
  minMetacritic: null,
  minLetterboxd: null,
  minVotes: null,
  year: null,
  mediaType: null,
  genreId: null,
};

export const IMDB_SCORE_PRESETS = [6, 7, 7.5, 8];
export const RT_SCORE_PRESETS = [60, 70, 80, 90];
export const METACRITIC_PRESETS = [60, 70, 80];
export const LETTERBOXD_PRESETS = [6, 7, 7.5, 8];
export const YEAR_PRESETS = [2026, 2025, 2024, 2023, 2022, 2021, 2020];

/** The presets, after the years that have begun since, newest first. */
export function yearChoices(now = new Date()): number[] {
  const years = [...YEAR_PRESETS];
  while (years[0]! < now.getFullYear()) years.unshift(years[0]! + 1);
  return years;
}

export const VOTE_PRESETS = [
  { id: 'any', label: 'Any', value: null },
  { id: '1k', label: '1K+', value: 1000 },
  { id: '5k', label: '5K+', value: 5000 },
  { id: '10k', label: '10K+', value: 10000 },
] as const;

export const MEDIA_FILTERS = [
  { id: 'all', label: 'Any', value: null },
  { id: 'movie', label: 'Movies', value: 'movie' },
  { id: 'tv', label: 'TV', value: 'tv' },
] as const;

/** With TMDB's genre ids for films and for series; some genres have none for series. */
export const GENRE_PRESETS = [
  { id: 'action', label: 'Action', movie: 28, tv: 10759 },
  { id: 'adventure', label: 'Adventure', movie: 12, tv: 10759 },
  { id: 'animation', label: 'Animation', movie: 16, tv: 16 },
  { id: 'comedy', label: 'Comedy', movie: 35, tv: 35 },
  { id: 'crime', label: 'Crime', movie: 80, tv: 80 },
  { id: 'documentary', label: 'Documentary', movie: 99, tv: 99 },
  { id: 'drama', label: 'Drama', movie: 18, tv: 18 },
  { id: 'family', label: 'Family', movie: 10751, tv: 10751 },
  { id: 'fantasy', label: 'Fantasy', movie: 14, tv: 10765 },
  { id: 'history', label: 'History', movie: 36, tv: null },
  { id: 'horror', label: 'Horror', movie: 27, tv: null },
  { id: 'music', label: 'Music', movie: 10402, tv: null },
  { id: 'mystery', label: 'Mystery', movie: 9648, tv: 9648 },
  { id: 'romance', label: 'Romance', movie: 10749, tv: null },
  { id: 'scifi', label: 'Sci-Fi', movie: 878, tv: 10765 },
  { id: 'thriller', label: 'Thriller', movie: 53, tv: null },
  { id: 'war', label: 'War', movie: 10752, tv: 10768 },
  { id: 'western', label: 'Western', movie: 37, tv: 37 },
];

export const isMediaType = (value: unknown): value is MediaType =>
  value === 'movie' || value === 'tv';

const genreOf = (id: FilterValue) => GENRE_PRESETS.find((genre) => genre.id === id);

export function resolveGenreTmdbIds(genreId: string | null, mediaType: string | null = null) {
  const genre = genreOf(genreId);
  if (!genre) return [];
  const ids = isMediaType(mediaType) ? [genre[mediaType]] : [genre.movie, genre.tv];
  return ids.filter((id) => id !== null);
}

export function hasAdvancedFilters(filters: AdvancedFilters | null | undefined): boolean {
  if (!filters) return false;
  const { mediaType, ...others } = filters;
  return isMediaType(mediaType) || Object.values(others).some((value) => value != null);
}

/** Sets one filter. A genre that the new media type lacks is cleared. */
export function applyPickerValue(filters: AdvancedFilters, key: FilterKey, value: FilterValue) {
  const next: AdvancedFilters = { ...filters, [key]: value };
  const isGenreValid = resolveGenreTmdbIds(next.genreId, next.mediaType).length > 0;
  return isGenreValid ? next : { ...next, genreId: null };
}

/** 999, 1.5k, 2M. */
function formatVoteCount(count: number | null | undefined): string {
  return formatCompact(numberOf(count)).replace('K', 'k');
}

/** One filter's value, as its row in the sheet shows it. */
export function formatAdvancedValue(key: FilterKey, value: FilterValue): string {
  if (key === 'mediaType')
    return MEDIA_FILTERS.find((type) => type.value === value)?.label ?? 'Any';
  if (key === 'genreId') return genreOf(value)?.label ?? 'Any';
  if (value === null) return 'Any';
  if (key === 'year') return String(value);
  if (key === 'minVotes') {
    const preset = VOTE_PRESETS.find((votes) => votes.value === value);
    return preset?.label ?? `${formatVoteCount(Number(value))}+`;
  }
  const isDecimal = key === 'minImdb' || key === 'minLetterboxd';
  return isDecimal && Number.isInteger(value) ? `${value}.0+` : `${value}+`;
}

/** "2024 · Drama · IMDb ≥ 7 · TV". */
export function summarizeAdvancedFilters(filters: AdvancedFilters): string {
  const atLeast = (name: string, value: number | null) => value !== null && `${name} ≥ ${value}`;
  return [
    filters.year,
    genreOf(filters.genreId)?.label,
    atLeast('IMDb', filters.minImdb),
    atLeast('RT', filters.minRt),
    atLeast('Meta', filters.minMetacritic),
    atLeast('LB', filters.minLetterboxd),
    filters.minVotes !== null && `${formatVoteCount(filters.minVotes)}+ votes`,
    isMediaType(filters.mediaType) && formatAdvancedValue('mediaType', filters.mediaType),
  ]
    .filter(Boolean)
    .join(' · ');
}

/** "TV Show · 2019 · IMDb 8.5 · 12.3k votes". */
export function formatBrowseSubtitle(item: {
  media_type: string;
  year: number | null;
  imdb_rating: number | null;
  imdb_votes: number | null;
}): string {
  return [
    item.media_type === 'movie' ? 'Movie' : 'TV Show',
    item.year,
    item.imdb_rating !== null && `IMDb ${item.imdb_rating.toFixed(1)}`,
    item.imdb_votes !== null && `${formatVoteCount(item.imdb_votes)} votes`,
  ]
    .filter(Boolean)
    .join(' · ');
}
