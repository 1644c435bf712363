import type { Translate } from '@/i18n/textKeys';

/** What a comment is about: the series, a season or an episode. */
export function localizedCommentScopeLabel(
  t: Translate,
  season: number | null | undefined,
  episode: number | null | undefined,
): string {
  if (season == null) return t('showDetail.comments.scope.series');
  if (episode == null) return t('showDetail.comments.scope.season', { number: season });
  return t('showDetail.comments.scope.episode', { season, episode });
}
