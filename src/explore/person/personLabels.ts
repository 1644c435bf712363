import type { Translate } from '@/i18n/textKeys';

import type { CreditCounts, CreditRole, PersonCredit } from './credits';

export function getPersonMediaFilters(t: Translate) {
  return [
    { key: 'all', label: t('personDetail.filters.all') },
    { key: 'movie', label: t('personDetail.filters.movies') },
    { key: 'tv', label: t('personDetail.filters.tvShows') },
  ];
}

export function getPersonSorts(t: Translate) {
  return (['popular', 'recent'] as const).map((key) => ({
    key,
    label: t(`personDetail.sort.${key}`),
  }));
}

const LIBRARY_CARDS = [
  { key: 'watched', icon: 'checkmark-circle-outline', tone: 'primary' },
  { key: 'watching', icon: 'play-circle-outline', tone: 'success' },
  { key: 'watchlist', icon: 'bookmark-outline', tone: 'ink' },
  { key: 'favorites', icon: 'star-outline', tone: 'warning' },
] as const;

export function getPersonLibraryCards(t: Translate) {
  return LIBRARY_CARDS.map((card) => ({ ...card, label: t(`personDetail.library.${card.key}`) }));
}

export function formatPersonCreditsTotal(t: Translate, count: number): string {
  return t('personDetail.credits.credit', { count });
}

export function formatPersonCreditsBreakdown(t: Translate, counts: CreditCounts | undefined) {
  if (!counts?.total) return null;
  return [
    counts.movies > 0 && t('personDetail.credits.movie', { count: counts.movies }),
    counts.tv > 0 && t('personDetail.credits.tvShow', { count: counts.tv }),
  ]
    .filter(Boolean)
    .join('  •  ');
}

export function formatCreditLengthLabel(t: Translate, { mediaType, episodeCount }: PersonCredit) {
  if (mediaType !== 'tv') return t('personDetail.media.movie');
  return episodeCount
    ? t('personDetail.media.episode', { count: episodeCount })
    : t('personDetail.media.tvShow');
}

/** The first role, and how many more there are. */
export function describeRolesLocalized(t: Translate, [role, ...others]: CreditRole[]) {
  if (!role) return null;
  const first = role.label.replace(/^as /, '');
  return others.length ? t('personDetail.rolesAndMore', { first, count: others.length }) : first;
}

export function formatRoleEpisodeCount(t: Translate, count: number): string {
  return t('personDetail.roleEpisodeCount', { count });
}
