/*
 * Holds the state of the profile form: the draft being edited, the baseline it is compared with
 * and the stored record that a save starts from. Edits are merged into the draft, and saving
 * becomes possible when it differs from the baseline. A successful save replaces record and
 * baseline together, and the form then closes after a short delay unless something else was
 * edited.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';

import { useLoad } from '@/core/loading/useLoad';
import { editedFields } from '@/core/values/editedFields';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import {
  normalizeUsername,
  parseDateOnly,
  toDateOnlyString,
  translateUsernameError,
  validateUsername,
} from '@/profile/fieldRules';
import {
  checkUsernameAvailable,
  pickAvatarFromLibrary,
  type ProfileRecord,
  type ProfileSaveDraft,
  saveMyProfile,
} from '@/profile/profileRecord';
import { useToast } from '@/ui/states/useToast';

import type { StatusTone } from './EditProfileField';
import { type SavedProfile, toSavedProfile } from './savedProfile';

export type FormSource = {
  /** Absent when the profile could not be loaded; nothing can be saved then. */
  userId?: string;
  profile: ProfileRecord;
  onSaved?: (saved: SavedProfile) => void;
};

const USERNAME_CHECK_DELAY_MS = 350;
const CLOSE_DELAY_MS = 700;

/**
 * Text fields get an empty string for null, because inputs need a string. The username is
 * normalized here just as it is while typing, so an untouched name equals the current one.
 */
function toDraft(profile: ProfileRecord): ProfileSaveDraft {
  const dateOfBirth = parseDateOnly(profile.date_of_birth);
  return {
    ...toSavedProfile(profile),
    displayName: profile.display_name ?? '',
    username: normalizeUsername(profile.username),
    bio: profile.bio ?? '',
    localAvatarUri: null,
    removeAvatar: false,
    dateOfBirth,
    initialDateOfBirth: dateOfBirth,
    dateOfBirthUpdatedAt: profile.date_of_birth_updated_at,
  };
}

/** Equal for two forms that would save the same values. */
function snapshotDraft(draft: ProfileSaveDraft): string {
  // Trimming means that a trailing space alone does not count as a change: "Mina " equals "Mina".
  // Links become pairs of type and address, so other properties and their key order play no part.
  return JSON.stringify({
    ...draft,
    displayName: draft.displayName.trim(),
    bio: draft.bio.trim(),
    dateOfBirth: toDateOnlyString(draft.dateOfBirth),
    socialLinks: draft.socialLinks.map(({ type, url }) => [type, url]),
  });
}

/**
 * The cases run from cheap to costly: the user's own name, then local rules, then the server's
 * answer. `enabled` repeats the first two, so no request is made for a name already decided here.
 */
function useUsernameStatus(
  userId: string | undefined,
  username: string,
  current: string,
): { tone: StatusTone; text: string | null } {
  const { t } = useTranslation();
  const { error } = validateUsername(username);
  const check = useLoad(() => checkUsernameAvailable(userId!, username), {
    tag: '[EditProfile] username check failed:',
    key: username,
    enabled: !!userId && username !== current && !error,
    delayMs: USERNAME_CHECK_DELAY_MS,
  });

  if (username === current) {
    return { tone: 'ok', text: current && t('editProfile.usernameStatus.current') };
  }
  if (error) return { tone: 'error', text: translateUsernameError(t, error) };
  if (check.isLoading) return { tone: 'muted', text: t('editProfile.usernameStatus.checking') };
  // After a failed check the save still checks for itself.
  if (!check.data) return { tone: 'muted', text: null };
  if (check.data.available) return { tone: 'ok', text: t('editProfile.usernameStatus.available') };
  const reason = translateUsernameError(t, check.data.error);
  return { tone: 'error', text: reason ?? t('editProfile.usernameStatus.unavailable') };
}

export function useProfileForm({ userId, profile, onSaved }: FormSource) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { toast, showToast } = useToast();
  const [stored, setStored] = useState(profile);
  const [baseline, setBaseline] = useState(() => toDraft(profile));
  // Starts as the very same object as the baseline; `isDone` relies on that identity.
  const [draft, setDraft] = useState(baseline);
  const [hasSaved, setHasSaved] = useState(false);
  const usernameStatus = useUsernameStatus(userId, draft.username, baseline.username);

  const change = (patch: Partial<ProfileSaveDraft>) => setDraft((form) => ({ ...form, ...patch }));
  // Keeps the two photo fields in step. A uri gives a local photo and no removal; null gives no
  // local photo and `removeAvatar: true`, which hides the stored avatar.
  const setPhoto = (uri: string | null) => change({ localAvatarUri: uri, removeAvatar: !uri });

  const pickPhoto = useAction(pickAvatarFromLibrary, {
    tag: '[EditProfile] photo pick failed:',
    // A pick without a result must not reach `setPhoto`, where null means removal.
    onSuccess: (uri) => uri && setPhoto(uri),
    onError: (message) => showDialog(t('editProfile.errors.updatePhoto'), message),
  });

  const save = useAction(
    async () => {
      const saved = await saveMyProfile(userId!, draft, stored);
      // Here and not in onSuccess: the hub must learn of it even if this screen has closed.
      onSaved?.(toSavedProfile(saved));
      return saved;
    },
    {
      tag: '[EditProfile] save failed:',
      onSuccess(saved) {
        const next = toDraft(saved);
        setStored(saved);
        setBaseline(next);
        // What was changed while the request ran stays.
        setDraft((form) => (form === draft ? next : { ...next, ...editedFields(draft, form) }));
        setHasSaved(true);
        showToast(t('editProfile.updated'));
      },
      onError: (message) => showDialog(t('editProfile.errors.saveProfile'), message),
    },
  );

  // `hasSaved` is needed because draft and baseline are also identical when the form opens.
  const isDone = hasSaved && draft === baseline;
  // An edit within the 700 ms makes a new draft object, so the cleanup cancels the closing. The
  // focus check avoids going back from another screen opened in the meantime.
  useEffect(() => {
    if (!isDone) return;
    const timer = setTimeout(() => navigation.isFocused() && navigation.goBack(), CLOSE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isDone, navigation]);

  const isDirty = snapshotDraft(draft) !== snapshotDraft(baseline);
  return {
    draft,
    change,
    photo: draft.localAvatarUri ?? (draft.removeAvatar ? null : draft.avatarUrl),
    setPhoto,
    pickPhoto,
    usernameStatus,
    save,
    canSave: !!userId && isDirty && usernameStatus.tone !== 'error',
    toast,
  };
}
