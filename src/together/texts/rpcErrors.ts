import type { Translate } from '@/i18n/textKeys';

type BackendError = { message?: string | null } | null | undefined;

/** The first rule that matches the message decides, so the more specific ones come first. */
const TogetherRpcErrorMap = [
  [/public_group_limit/, 'publicGroupLimit'],
  [/already_member/, 'alreadyMember'],
  [/^(?=[^]*duplicate key)[^]*(group_items|tmdb_id|media_type)/, 'alreadyInGroup'],
  [/duplicate key/, 'alreadyMember'],
  [/in an open poll or an unfinished watch night/, 'titleInUse'],
  [/group_full/, 'groupFull'],
  [/approval_required/, 'approvalRequired'],
  [/private_requires_invite/, 'privateRequiresInvite'],
  [/invalid_invite/, 'invalidInvite'],
  [/invite_expired/, 'inviteExpired'],
  [/invite_exhausted/, 'inviteExhausted'],
  [/banned/, 'banned'],
  [/group_archived/, 'groupArchived'],
  [/group_not_found/, 'groupNotFound'],
  [/poll_closed/, 'pollClosed'],
  [/need_two_options/, 'needTwoOptions'],
  [/invalid_question/, 'invalidQuestion'],
  [/invalid_options/, 'invalidOptions'],
  [/poll_create_forbidden/, 'pollCreateForbidden'],
  [/poll_already_active/, 'pollAlreadyActive'],
  [/not_a_tie/, 'notATie'],
  [/cannot_extend/, 'cannotExtend'],
  [/watch_night_already_active/, 'watchNightAlreadyActive'],
  [/watch_night_not_scheduled/, 'watchNightNotScheduled'],
  [/watch_night_not_found/, 'watchNightNotFound'],
  [/invalid_schedule/, 'invalidSchedule'],
  [/invalid_rsvp/, 'invalidRsvp'],
  [/forbidden/, 'forbidden'],
  [/owner_cannot_leave/, 'ownerCannotLeave'],
  [/cannot_remove_self/, 'cannotRemoveSelf'],
  [/cannot_remove_owner/, 'cannotRemoveOwner'],
  [/member_not_found/, 'memberNotFound'],
  [/cannot_delete_official/, 'cannotDeleteOfficial'],
  [/media_scope_mismatch/, 'mediaScopeMismatch'],
] as const;

export type RpcErrorKey = `together.rpc.${(typeof TogetherRpcErrorMap)[number][1] | 'generic'}`;

export function resolveRpcErrorKey(error: BackendError): RpcErrorKey | null {
  const message = error?.message;
  if (!message) return 'together.rpc.generic';
  const rule = TogetherRpcErrorMap.find(([pattern]) => pattern.test(message));
  return rule ? `together.rpc.${rule[1]}` : null;
}

/** A message without a rule is shown as the backend worded it. */
export function localizedRpcError(t: Translate, error: BackendError): string {
  const key = resolveRpcErrorKey(error);
  return key ? t(key) : String(error?.message);
}
