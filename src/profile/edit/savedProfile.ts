import type { ProfileRecord } from '@/profile/profileRecord';

/** What the edit screen hands back to the screen that opened it. */
export type SavedProfile = ReturnType<typeof toSavedProfile>;

export function toSavedProfile(profile: ProfileRecord) {
  return {
    username: profile.username,
    displayName: profile.display_name,
    bio: profile.bio,
    avatarUrl: profile.avatar_url,
    dateOfBirth: profile.date_of_birth,
    showWatchTime: profile.show_watch_time,
    showFollowers: profile.show_followers,
    showFollowing: profile.show_following,
    discoverable: profile.discoverable,
    socialLinks: profile.social_links,
  };
}

/** The saved values that the hub shows. A null replaces the old value: it was removed. */
export function shownFields(saved: SavedProfile): Partial<ProfileRecord> {
  return {
    username: saved.username,
    display_name: saved.displayName,
    bio: saved.bio,
    avatar_url: saved.avatarUrl,
    show_watch_time: saved.showWatchTime,
    social_links: saved.socialLinks,
  };
}
