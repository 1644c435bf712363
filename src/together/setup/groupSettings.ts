import { editedFields } from '@/core/values/editedFields';
import { resolveGroupAvatar } from '@/together/groupAvatar';
import { GROUP_AVATARS, type GroupRecord } from '@/together/service/groupRecords';
import type { GroupSettings } from '@/together/service/groups';

export type SettingsForm = ReturnType<typeof settingsFormOf>;

/** A preset is stored as its full address, and recognised by its path. */
function initialAvatar(stored: string | null | undefined): string {
  const preset = GROUP_AVATARS.find(({ path }) => stored?.includes(path));
  if (preset) return preset.path;
  return stored && /^(\/|http)/.test(stored) ? stored : GROUP_AVATARS[0].path;
}

export function settingsFormOf(group: GroupRecord) {
  return {
    avatar: initialAvatar(group.avatar_url),
    description: group.description ?? '',
    category: group.category || (group.media_scope === 'tv' ? 'TV Shows' : 'Movies'),
    whoCanCreatePolls: group.who_can_create_polls || 'owner_only',
    memberLimit: group.member_limit || 50,
    joinApprovalRequired: !!group.join_approval_required,
    spoilerProtection: group.spoiler_protection_enabled !== false,
  };
}

/** What to save of the form that was opened with a group, which may have changed since. */
export function settingsColumnsOf(
  form: SettingsForm,
  opened: GroupRecord,
  stored: GroupRecord,
): GroupSettings {
  const settings = { ...settingsFormOf(stored), ...editedFields(settingsFormOf(opened), form) };
  return editedFields<GroupSettings>(stored, {
    description: settings.description.trim() || null,
    avatar_url: resolveGroupAvatar(settings.avatar),
    category: settings.category,
    purpose: stored.purpose || 'both',
    who_can_create_polls: settings.whoCanCreatePolls,
    member_limit: settings.memberLimit,
    join_approval_required: stored.visibility === 'public' && settings.joinApprovalRequired,
    spoiler_protection_enabled: settings.spoilerProtection,
  });
}
