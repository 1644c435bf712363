import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { numberOf } from '@/core/values/jsonValues';
import { BADGE_BY_ID } from '@/gamification/badges/badgeCatalog';
import { formatDuration } from '@/i18n/duration';
import { startFollowRead } from '@/social/follows/follows';
import { genreColor, normalizeTasteProfile } from '@/taste/tasteProfile';
import { NO_FIGURE } from '@/ui/formatCompact';
import type { IconName } from '@/ui/iconName';

import type { TopNetwork } from './topNetworks';

type TitleEntry = {
  id?: number | string;
  title?: string | null;
  poster_path?: string | null;
  media_type?: string;
  watched_at?: string | null;
  rating?: number | null;
};

type TitleList =
  | 'favorite_movies'
  | 'favorite_shows'
  | 'recent_movies'
  | 'recent_shows'
  | 'recent_watched'
  | 'activity';

type PublicProfilePayload = Partial<Record<TitleList, TitleEntry[]>> & {
  profile?: {
    id?: string;
    username?: string | null;
    display_name?: string | null;
    avatar_url?: string | null;
    bio?: string | null;
    backdrop_path?: string | null;
    show_watch_time?: boolean;
  };
  stats?: Record<'movies_watched' | 'episodes_watched' | 'movie_minutes' | 'tv_minutes', number>;
  taste?: unknown;
  gamification?: { level?: number; title?: string };
  taste_match?: number | null;
  streak_days?: number;
  is_following?: boolean;
  is_self?: boolean;
  followers?: number;
  following?: number;
  badges?: { id: string }[];
};

/** What the opening screen already knows of a member. */
export type ProfileStub = Partial<
  Record<
    | 'id'
    | 'username'
    | 'displayName'
    | 'display_name'
    | 'avatarUrl'
    | 'avatar_url'
    | 'bio'
    | 'backdropPath',
    string | null
  >
>;

export type ProfileTitle = {
  id: number;
  title: string;
  poster_path: string | null;
  media_type: MediaType;
  watchedAt?: string | null;
  rating?: number | null;
};

export type Compatibility = {
  percent: number;
  label: string;
  moviesInCommon?: number;
  showsInCommon?: number;
  sharedGenres?: string[];
  avgRatingDiff?: number;
};

export type ScreenProfile = {
  id: string | null;
  username: string;
  displayName: string;
  avatarUrl: string | null;
  bio: string;
  backdropPath: string | null;
  verified: boolean;
  streakDays: number;
  isFollowing: boolean;
  isSelf: boolean;
  /** Figures are undefined until they are read. */
  followers?: number;
  followingCount?: number;
  showWatchTime: boolean;
  showFollowers: boolean;
  showFollowing: boolean;
  isDemo: boolean;
  level: number | null;
  levelTitle: string | null;
  tasteMatch: number | null;
  topNetworks: TopNetwork[];
  stats: { moviesWatched?: number; episodesWatched?: number; watchTimeLabel: string };
  compatibility: Compatibility | null;
  dna: {
    genres: { key: string; label: string; pct: number; color: string }[];
    favoriteGenre: string;
    favoriteColor: string;
    genresWatched: number;
  };
  favoriteMovies: ProfileTitle[];
  favoriteShows: ProfileTitle[];
  recentMovies: ProfileTitle[];
  recentShows: ProfileTitle[];
  badges: { id: string; title: string; icon: IconName }[];
};

const PLACEHOLDER_NAMES = ['', 'user', '_', '-'];
const DNA_GENRES = 6;
/** Of each kind, when the recent titles come as one mixed list. */
const MIXED_RECENT_MAX = 5;

/** The profile that shows while the real one loads. */
export function seedPublicProfile(stub: ProfileStub): ScreenProfile {
  const username = stub.username ?? '';
  return {
    id: stub.id ?? null,
    username,
    displayName: stub.displayName || stub.display_name || username,
    avatarUrl: stub.avatarUrl || stub.avatar_url || null,
    bio: stub.bio ?? '',
    backdropPath: stub.backdropPath ?? null,
    verified: false,
    streakDays: 0,
    isFollowing: false,
    isSelf: false,
    showWatchTime: true,
    showFollowers: true,
    showFollowing: true,
    isDemo: false,
    level: null,
    levelTitle: null,
    tasteMatch: null,
    topNetworks: [],
    stats: { watchTimeLabel: NO_FIGURE },
    compatibility: null,
    dna: watchingDna(null),
    favoriteMovies: [],
    favoriteShows: [],
    recentMovies: [],
    recentShows: [],
    badges: [],
  };
}

/** The first genre sent is the favourite; percents are shares of all genres, not only of those kept. */
function watchingDna(rawTaste: unknown): ScreenProfile['dna'] {
  const taste = normalizeTasteProfile(rawTaste);
  const total = taste.genres.reduce((sum, genre) => sum + genre.all, 0) || 1;
  const genres = taste.genres.slice(0, DNA_GENRES).map(({ name, all }, index) => ({
    key: name.toLowerCase(),
    label: name,
    pct: Math.round((all / total) * 100),
    color: genreColor(name, index),
  }));
  return {
    genres,
    favoriteGenre: genres[0]?.label ?? '',
    favoriteColor: genres[0]?.color ?? '#5B8DEF',
    genresWatched: taste.uniqueGenres || taste.genres.length,
  };
}

function toTitles(entries: TitleEntry[] | undefined): ProfileTitle[] {
  return (entries ?? [])
    .map<ProfileTitle>((entry) => ({
      id: numberOf(entry.id),
      title: entry.title || 'Untitled',
      poster_path: entry.poster_path || null,
      media_type: entry.media_type === 'tv' ? 'tv' : 'movie',
      watchedAt: entry.watched_at || null,
      rating: Number.isFinite(entry.rating) ? entry.rating : null,
    }))
    .filter((title) => title.id);
}

/** From the newest form of the response that has any. */
function recentTitles(payload: PublicProfilePayload) {
  const [recentMovies, recentShows] = [
    toTitles(payload.recent_movies),
    toTitles(payload.recent_shows),
  ];
  if (recentMovies.length || recentShows.length) return { recentMovies, recentShows };
  const watched = toTitles(payload.recent_watched);
  const activity = toTitles(payload.activity)
    .filter(
      (title, index, all) =>
        index ===
        all.findIndex((one) => one.id === title.id && one.media_type === title.media_type),
    )
    .map((title) => ({ ...title, rating: null }));
  const firstOf = (type: MediaType) =>
    (watched.length ? watched : activity)
      .filter((title) => title.media_type === type)
      .slice(0, MIXED_RECENT_MAX);
  return { recentMovies: firstOf('movie'), recentShows: firstOf('tv') };
}

function toScreenProfile(payload: PublicProfilePayload): ScreenProfile {
  const { profile, stats, gamification } = payload;
  const seed = seedPublicProfile({
    ...profile,
    id: profile?.id ?? '',
    backdropPath: profile?.backdrop_path,
  } as ProfileStub);
  const showWatchTime = profile?.show_watch_time !== false;
  const match = Number.isFinite(payload.taste_match) ? Number(payload.taste_match) : null;
  return {
    ...seed,
    showWatchTime,
    streakDays: numberOf(payload.streak_days),
    isFollowing: !!payload.is_following,
    isSelf: !!payload.is_self,
    followers: numberOf(payload.followers),
    followingCount: numberOf(payload.following),
    ...(gamification && {
      level: numberOf(gamification.level) || 1,
      levelTitle: gamification.title || 'Newcomer',
    }),
    ...(match !== null && {
      tasteMatch: Math.round(match),
      compatibility: { percent: match, label: `${match}% Taste Match` },
    }),
    ...(stats && {
      stats: {
        moviesWatched: numberOf(stats.movies_watched),
        episodesWatched: numberOf(stats.episodes_watched),
        watchTimeLabel: showWatchTime
          ? formatDuration(numberOf(stats.movie_minutes) + numberOf(stats.tv_minutes))
          : 'Hidden',
      },
    }),
    dna: watchingDna(payload.taste),
    favoriteMovies: toTitles(payload.favorite_movies),
    favoriteShows: toTitles(payload.favorite_shows),
    ...recentTitles(payload),
    badges: (payload.badges ?? []).flatMap(({ id }) => {
      const badge = BADGE_BY_ID[id];
      return badge ? { id, title: badge.title, icon: badge.icon } : [];
    }),
  };
}

/** The profile as it is with the viewer's follow, or without it. */
export function withFollow(profile: ScreenProfile, isFollowing: boolean): ScreenProfile {
  if (profile.isFollowing === isFollowing) return profile;
  const followers = Math.max(0, (profile.followers ?? 0) + (isFollowing ? 1 : -1));
  return { ...profile, isFollowing, followers };
}

/** Throws the fallback function's error when both fail. */
async function fetchPublicProfileDiscovery(username: string): Promise<PublicProfilePayload | null> {
  const name = { p_username: username.trim() };
  if (PLACEHOLDER_NAMES.includes(name.p_username)) return null;
  const data =
    (await supabase.rpc('get_public_profile_discovery', name)).data ??
    (await supabase.rpc('get_public_profile', name).throwOnError()).data;
  return typeof data === 'object' && !Array.isArray(data)
    ? (data as PublicProfilePayload | null)
    : null;
}

async function readProfileRow(userId: string) {
  const request = supabase.from('profiles').select('username, show_followers, show_following');
  return (await request.eq('id', userId).maybeSingle().throwOnError()).data;
}

/** Which of the member's follow lists the others may open. */
export async function getFollowPrivacy(userId: string | null | undefined) {
  const row = userId ? await readProfileRow(userId) : null;
  return {
    showFollowers: row?.show_followers !== false,
    showFollowing: row?.show_following !== false,
  };
}

/** Null when there is no such member. `userId` still finds one who has changed the name. */
export async function fetchPublicProfile(
  username: string,
  { userId = '' } = {},
): Promise<ScreenProfile | null> {
  const isFollowed = startFollowRead();
  let payload = await fetchPublicProfileDiscovery(username);
  if (!payload && userId.trim()) {
    const currentName = (await readProfileRow(userId.trim()))?.username ?? '';
    if (currentName.toLowerCase() !== username.trim().toLowerCase())
      payload = await fetchPublicProfileDiscovery(currentName);
  }
  if (!payload?.profile?.username) return null;
  const profile = toScreenProfile(payload);
  return withFollow(profile, isFollowed(profile.id ?? '', profile.isFollowing));
}
