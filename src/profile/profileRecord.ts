import { withTimeout } from '@/core/async/timeout';
import type { ProfileRow } from '@/core/backend/database';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { supabase } from '@/core/backend/supabase';
import { editedFields, withEditedEntries } from '@/core/values/editedFields';
import { ifPatched, repeatIfLost, writeOrConfirm } from '@/core/writing/writeOrConfirm';
import { pickSquareImage, requestPhotoLibraryPermission } from '@/platform/imagePicker';

import {
  canChangeDateOfBirth,
  daysUntilDobUnlock,
  DOB_MIN_AGE,
  isAtLeastMinAge,
  normalizeUsername,
  parseDateOnly,
  toDateOnlyString,
  USERNAME_TAKEN,
  validateBio,
  validateDisplayName,
  validateUsername,
} from './fieldRules';
import { sanitizeSocialLinks, type SocialLink } from './socialLinks';

/** The user's own profile. */
export type ProfileRecord = {
  username: string;
  display_name: string | null;
  bio: string | null;
  avatar_url: string | null;
  backdrop_path: string | null;
  backdrop_title: string | null;
  is_admin: boolean;
  date_of_birth: string | null;
  date_of_birth_updated_at: string | null;
  show_watch_time: boolean;
  show_followers: boolean;
  show_following: boolean;
  discoverable: boolean;
  social_links: SocialLink[];
};

export type ProfileSaveDraft = {
  displayName: string;
  username: string;
  bio: string;
  /** The stored photo. */
  avatarUrl: string | null;
  /** A newly chosen image, uploaded on save. */
  localAvatarUri: string | null;
  removeAvatar: boolean;
  dateOfBirth: Date | null;
  initialDateOfBirth: Date | null;
  dateOfBirthUpdatedAt: string | null;
  showWatchTime: boolean;
  showFollowers: boolean;
  showFollowing: boolean;
  discoverable: boolean;
  socialLinks: SocialLink[];
};

type StoredProfile = Partial<Pick<ProfileRow, keyof ProfileRecord>>;

const COLUMNS =
  'username, display_name, bio, avatar_url, backdrop_path, backdrop_title, is_admin, date_of_birth, date_of_birth_updated_at, show_watch_time, show_followers, show_following, discoverable, social_links';

const DOWNLOAD_TIMEOUT_MS = 30_000;

function normalizeProfileRow(row: StoredProfile): ProfileRecord {
  return {
    username: row.username ?? '',
    display_name: row.display_name ?? null,
    bio: row.bio ?? null,
    avatar_url: row.avatar_url ?? null,
    backdrop_path: row.backdrop_path ?? null,
    backdrop_title: row.backdrop_title ?? null,
    is_admin: row.is_admin ?? false,
    date_of_birth: row.date_of_birth ?? null,
    date_of_birth_updated_at: row.date_of_birth_updated_at ?? null,
    show_watch_time: row.show_watch_time !== false,
    show_followers: row.show_followers !== false,
    show_following: row.show_following !== false,
    discoverable: row.discoverable !== false,
    social_links: Array.isArray(row.social_links) ? (row.social_links as SocialLink[]) : [],
  };
}

export function emptyProfile(): ProfileRecord {
  return normalizeProfileRow({});
}

/** The empty profile when the row is missing. Throws. */
export async function getMyProfile(userId: string): Promise<ProfileRecord> {
  const { data } = await supabase
    .from('profiles')
    .select(COLUMNS)
    .eq('id', userId)
    .maybeSingle()
    .throwOnError();
  return normalizeProfileRow(data ?? {});
}

async function updateProfile(userId: string, patch: StoredProfile): Promise<ProfileRecord> {
  const update = supabase.from('profiles').update(patch).eq('id', userId).select(COLUMNS);
  const data = await writeOrConfirm(
    () =>
      update
        .maybeSingle()
        .throwOnError()
        .then((response) => response.data),
    async () => ifPatched(await getMyProfile(userId), patch),
  ).catch((error) => {
    throw isDuplicate(error) ? new Error('That username is already taken.') : error;
  });
  if (!data) throw new Error('Your profile was not found.');
  return normalizeProfileRow(data);
}

/** The user's own name counts as available. Throws. */
export async function checkUsernameAvailable(userId: string, candidate: string) {
  const { username, error } = validateUsername(candidate);
  if (error) return { available: false, username, error };
  const { data: holder } = await supabase
    .from('profiles')
    .select('id')
    .eq('username', username)
    .neq('id', userId)
    .maybeSingle()
    .throwOnError();
  return { available: !holder, username, error: holder && USERNAME_TAKEN };
}

/** An unchanged name stays exactly as stored, even if it breaks today's rules. */
async function usernameToSave(userId: string, typed: string, stored: string): Promise<string> {
  if (normalizeUsername(typed) === normalizeUsername(stored)) return stored;
  const { username, error } = await checkUsernameAvailable(userId, typed);
  if (error) throw new Error(error);
  return username;
}

function birthDateToSave(form: ProfileSaveDraft, now: Date) {
  const day = toDateOnlyString(form.dateOfBirth);
  let changedAt = form.dateOfBirthUpdatedAt;
  if (day !== toDateOnlyString(form.initialDateOfBirth)) {
    if (!canChangeDateOfBirth(changedAt, now)) {
      const days = daysUntilDobUnlock(changedAt, now);
      throw new Error(`Date of birth can be changed again in ${days} day${days === 1 ? '' : 's'}.`);
    }
    if (!isAtLeastMinAge(parseDateOnly(day), now)) {
      throw new Error(`You must be at least ${DOB_MIN_AGE} years old.`);
    }
    changedAt = now.toISOString();
  }
  return { date_of_birth: day, date_of_birth_updated_at: day && changedAt };
}

async function linksToSave(userId: string, form: SocialLink[], opened: SocialLink[]) {
  if (form === opened) return opened;
  const { social_links: stored } = await getMyProfile(userId);
  return sanitizeSocialLinks(withEditedEntries(stored, opened, form, ({ type }) => type));
}

/**
 * Validates everything, then uploads a new photo, then updates what differs from the profile with which
 * the form was opened. Throws the first failure.
 */
export async function saveMyProfile(
  userId: string,
  form: ProfileSaveDraft,
  opened?: ProfileRecord,
): Promise<ProfileRecord> {
  const { displayName, error: nameError } = validateDisplayName(form.displayName);
  const { bio, error: bioError } = validateBio(form.bio);
  const error = nameError ?? bioError;
  if (error) throw new Error(error);
  const before = opened ?? (await getMyProfile(userId));
  const fields = {
    username: await usernameToSave(userId, form.username, before.username),
    display_name: displayName || null,
    bio: bio || null,
    ...birthDateToSave(form, new Date()),
    show_watch_time: form.showWatchTime,
    show_followers: form.showFollowers,
    show_following: form.showFollowing,
    discoverable: form.discoverable,
    social_links: await linksToSave(userId, form.socialLinks, before.social_links),
  };

  let avatarUrl = form.removeAvatar ? null : form.avatarUrl;
  if (form.localAvatarUri) avatarUrl = await uploadAvatarFromUri(userId, form.localAvatarUri);
  const edited = editedFields<StoredProfile>(before, { ...fields, avatar_url: avatarUrl });
  return Object.keys(edited).length ? updateProfile(userId, edited) : getMyProfile(userId);
}

function readImage(uri: string): Promise<ArrayBuffer> {
  return withTimeout(DOWNLOAD_TIMEOUT_MS, async (signal) => {
    const response = await fetch(uri, { signal });
    // Not `ok`: a local file may have no status.
    if (response.status >= 400) throw new Error('The image could not be loaded.');
    return response.arrayBuffer();
  });
}

/** Stores a local or remote image as a new object and returns its public URL. */
async function uploadAvatarFromUri(userId: string, uri: string): Promise<string> {
  const extension = /\.(\w{1,4})(\?[^.]*)?$/.exec(uri)?.[1]?.toLowerCase() ?? 'jpg';
  const name = `${userId}/avatar-${Date.now()}.${extension}`;
  const bucket = supabase.storage.from('avatars');
  const image = await readImage(uri);
  await repeatIfLost(async () => {
    const { error } = await bucket.upload(name, image, {
      contentType: extension === 'png' ? 'image/png' : 'image/jpeg',
      upsert: true,
    });
    if (error) throw error;
  });
  return bucket.getPublicUrl(name).data.publicUrl;
}

/** The local URI of the picked photo; null when cancelled. */
export async function pickAvatarFromLibrary(): Promise<string | null> {
  if (!(await requestPhotoLibraryPermission())) {
    throw new Error('Photo library permission is required to change your avatar.');
  }
  return pickSquareImage();
}

/** Picks a photo and saves it at once. Returns its URL; null when cancelled. */
export async function pickAndUploadAvatar(userId: string): Promise<string | null> {
  const uri = await pickAvatarFromLibrary();
  if (!uri) return null;
  const url = await uploadAvatarFromUri(userId, uri);
  await updateProfile(userId, { avatar_url: url });
  return url;
}

export type BackdropChoice = { backdropPath: string | null; title: string | null };

export async function updateBackdrop(userId: string, choice: BackdropChoice): Promise<void> {
  await updateProfile(userId, {
    backdrop_path: choice.backdropPath,
    backdrop_title: choice.title || null,
  });
}

export function clearBackdrop(userId: string): Promise<void> {
  return updateBackdrop(userId, { backdropPath: null, title: null });
}
