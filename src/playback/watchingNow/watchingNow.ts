import type { MediaType } from '@/core/backend/database';
import { parseJsonList, recordOf } from '@/core/values/jsonValues';
import { elapsedSeconds, MIN_RUNTIME_SECONDS } from '@/playback/playbackClock';

/** A member who is watching something at this moment. */
export type WatchingNowViewer = {
  sessionId: string;
  userId: string;
  username: string | null;
  displayName: string | null;
  avatarUrl: string | null;
  tmdbId: number;
  mediaType: MediaType;
  season: number | null;
  episode: number | null;
  episodeName: string | null;
  title: string;
  posterPath: string | null;
  runtimeSeconds: number;
  startedAt: string | null;
  pausedSeconds: number;
  state: string;
};

/** The viewers of one film or episode, earliest start first. */
export type WatchingNowGroup = Pick<
  WatchingNowViewer,
  'tmdbId' | 'mediaType' | 'season' | 'episode' | 'title' | 'posterPath' | 'episodeName'
> & {
  key: string;
  viewers: WatchingNowViewer[];
  watcherCount: number;
  isGroup: boolean;
  startedAt: string | null;
  remainingSeconds: number;
};

export const WATCHING_NOW_FETCH_LIMIT = 24;
/** Groups shown in the strip. */
export const WATCHING_NOW_STRIP_MAX = 10;
/** The group count at which the strip offers to see all. */
export const WATCHING_NOW_SEE_ALL_MIN = 4;
export const WATCHING_NOW_REFRESH_MS = 60_000;
/** How often the remaining times are recomputed. */
export const WATCHING_NOW_TICK_MS = 30_000;
export const WATCHING_NOW_AVATAR_STACK_MAX = 3;

function whole(value: unknown): number {
  const number = Number(value);
  return Number.isFinite(number) ? Math.trunc(number) : 0;
}

function text(value: unknown): string | null {
  return value ? String(value) : null;
}

/** The viewers in the backend's response, which may come as a list or as its JSON text. */
export function parseWatchingNowRows(data: unknown): WatchingNowViewer[] {
  return parseJsonList(data).flatMap((element) => {
    const row = recordOf(element);
    const sessionId = text(row.session_id);
    const userId = text(row.user_id);
    if (!sessionId || !userId) return [];
    const user = recordOf(row.user);
    const mediaType = row.media_type === 'movie' ? 'movie' : 'tv';
    const episodeField = (value: unknown) =>
      mediaType === 'movie' || value == null ? null : whole(value);
    return {
      sessionId,
      userId,
      username: text(user.username),
      displayName: text(user.display_name),
      avatarUrl: text(user.avatar_url),
      tmdbId: whole(row.tmdb_id),
      mediaType,
      season: episodeField(row.season),
      episode: episodeField(row.episode),
      episodeName: text(row.episode_name),
      title: text(row.title) ?? 'Untitled',
      posterPath: text(row.poster_path),
      runtimeSeconds: Math.max(MIN_RUNTIME_SECONDS, whole(row.runtime_seconds)),
      startedAt: text(row.started_at),
      pausedSeconds: whole(row.paused_seconds),
      state: text(row.state) ?? 'playing',
    };
  });
}

/** Seconds left of a viewer's session; they run down while it is paused, too. */
export function watchingNowRemainingSeconds(
  { startedAt, pausedSeconds, runtimeSeconds }: WatchingNowViewer,
  now = Date.now(),
): number {
  if (!startedAt) return 0;
  return Math.max(0, runtimeSeconds - elapsedSeconds({ startedAt, pausedSeconds }, now));
}

function compareTimes(one: string | null, other: string | null): number {
  return Date.parse(one ?? '') - Date.parse(other ?? '') || 0;
}

function groupKey({ mediaType, tmdbId, season, episode }: WatchingNowViewer): string {
  return mediaType === 'movie' ? `movie:${tmdbId}` : `tv:${tmdbId}:${season ?? 0}:${episode ?? 0}`;
}

/** The fields derived from a group's viewers. */
function tally(viewers: WatchingNowViewer[], now: number) {
  return {
    viewers,
    watcherCount: viewers.length,
    isGroup: viewers.length > 1,
    remainingSeconds: viewers[0] ? watchingNowRemainingSeconds(viewers[0], now) : 0,
  };
}

/** Viewers by what they watch: the largest group first, then the one joined last. */
export function groupWatchingNow(
  viewers: (WatchingNowViewer | null | undefined)[],
  now = Date.now(),
): WatchingNowGroup[] {
  const byTitle = new Map<string, [WatchingNowViewer, ...WatchingNowViewer[]]>();
  for (const viewer of viewers) {
    if (!viewer) continue;
    const others = byTitle.get(groupKey(viewer));
    if (others) others.push(viewer);
    else byTitle.set(groupKey(viewer), [viewer]);
  }
  return [...byTitle]
    .map(([key, members]): WatchingNowGroup => {
      const { tmdbId, mediaType, season, episode, title, posterPath, episodeName } = members[0];
      const inOrder = [...members].sort((one, other) =>
        compareTimes(one.startedAt, other.startedAt),
      );
      return {
        key,
        tmdbId,
        mediaType,
        season,
        episode,
        title,
        posterPath,
        episodeName,
        startedAt: inOrder.at(-1)?.startedAt ?? null,
        ...tally(inOrder, now),
      };
    })
    .sort(
      (one, other) =>
        other.watcherCount - one.watcherCount || compareTimes(other.startedAt, one.startedAt),
    );
}

/** The groups without the viewers whose time has run out. */
export function pruneFinishedWatchingNow(
  groups: WatchingNowGroup[],
  now = Date.now(),
): WatchingNowGroup[] {
  return groups.flatMap((group) => {
    const left = group.viewers.filter((viewer) => watchingNowRemainingSeconds(viewer, now) > 0);
    return left.length ? { ...group, ...tally(left, now) } : [];
  });
}
