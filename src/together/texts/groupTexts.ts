import type { Translate } from '@/i18n/textKeys';
import type { GroupRecord, MemberProfile } from '@/together/service/groupRecords';
import { formatMemberCount, groupSearchMode } from '@/together/service/groupRules';
import type { InvitePreview } from '@/together/service/invites';

type Text = string | null | undefined;
type Group = Partial<GroupRecord> | null | undefined;

export const GROUP_TAB_KEYS = [
  'overview',
  'feedbacks',
  'watchlist',
  'activity',
  'members',
] as const;

export type GroupTabKey = (typeof GROUP_TAB_KEYS)[number];

export function localizedMemberName(t: Translate, profile?: Partial<MemberProfile> | null): string {
  return profile?.display_name || profile?.username || t('together.group.members.fallbackName');
}

export function localizedMemberCount(t: Translate, group: Pick<GroupRecord, 'member_count'>) {
  const count = group.member_count;
  return `${formatMemberCount(count)} ${t('together.meta.members', { count })}`;
}

export function localizedGroupTab(t: Translate, tab: GroupTabKey): string {
  return t(`together.group.tabs.${tab}`);
}

export function localizedSuggestLabel(t: Translate, mode: Text): string {
  if (mode === 'movies') return t('together.group.suggest.movie');
  if (mode === 'tv') return t('together.group.suggest.show');
  return t(`together.group.suggest.${mode === 'anime' ? 'anime' : 'default'}`);
}

export function localizedGroupSearchPlaceholder(t: Translate, mode: Text): string {
  if (mode === 'movies') return t('together.group.suggest.searchMovies');
  if (mode === 'tv') return t('together.group.suggest.searchTv');
  if (mode === 'anime') return t('together.group.suggest.searchAnime');
  return t(`together.group.suggest.${mode === 'both' ? 'searchBoth' : 'searchTmdb'}`);
}

export function localizedVisibility(t: Translate, visibility: Text): string {
  return t(`together.group.header.visibility.${visibility === 'private' ? 'private' : 'public'}`);
}

export function localizedMediaScopeLabel(t: Translate, scope: Text): string {
  const key = scope === 'movies' || scope === 'tv' ? scope : 'both';
  return t(`together.group.shared.mediaScope.${key}`);
}

const MEDIA_SCOPES = [
  { key: 'movies', icon: 'film-outline' },
  { key: 'tv', icon: 'tv-outline' },
  { key: 'both', icon: 'albums-outline' },
] as const;

export function localizedMediaScopes(t: Translate) {
  return MEDIA_SCOPES.map((scope) => ({ ...scope, label: localizedMediaScopeLabel(t, scope.key) }));
}

export function localizedGroupTitleMismatchMessage(t: Translate, group: Group): string {
  const mode = groupSearchMode(group);
  return t(`together.group.shared.mismatch.${mode === 'both' ? 'default' : mode}`);
}

export function localizedDuplicateGroupItemMessage(t: Translate, status: Text): string {
  if (status === 'candidate') return t('together.group.shared.duplicate.upNext');
  if (status === 'currently_watching') return t('together.group.shared.duplicate.watching');
  return t(`together.group.shared.duplicate.${status === 'completed' ? 'completed' : 'suggested'}`);
}

export function localizedRsvpOptions(t: Translate) {
  return (['in', 'maybe', 'out'] as const).map((key) => ({
    key,
    label: t(`together.group.watchNight.rsvp.${key}`),
  }));
}

export function localizedPollCreateOptionLabel(t: Translate, who: Text): string {
  const key = who === 'all_members' ? 'allMembers' : 'ownerOnly';
  return t(`together.group.customize.pollCreate.${key}`);
}

export function localizedPollDurationLabel(t: Translate, days: number): string {
  if (days === 1) return t('together.group.poll.create.duration24h');
  return t('together.group.poll.create.durationDays', { count: days });
}

export function localizedVoteCountLabel(t: Translate, count: number | null | undefined): string {
  return t('together.group.poll.detail.voteCount', { count: count || 0 });
}

export function localizedInviteJoinCta(t: Translate, preview?: InvitePreview | null): string {
  const { membership, group } = preview ?? {};
  if (membership?.status === 'active') return t('together.join.cta.alreadyMember');
  if (membership?.status === 'pending') return t('together.join.cta.requestPending');
  const needsApproval = group?.join_approval_required && group.visibility === 'public';
  return t(`together.join.cta.${needsApproval ? 'requestToJoin' : 'joinGroup'}`);
}

export function localizedGroupPurposeSubtitle(t: Translate, group: Group): string {
  const description = group?.description?.trim();
  if (description) return description;
  if (group?.purpose === 'discover_vote') return t('together.join.purpose.discoverVote');
  if (group?.purpose === 'watch_together') return t('together.join.purpose.watchTogether');
  return t('together.join.purpose.default');
}

export function localizedMediaKind(t: Translate, mediaType: string | undefined): string {
  return t(`together.group.suggest.${mediaType === 'tv' ? 'mediaTv' : 'mediaMovie'}`);
}
