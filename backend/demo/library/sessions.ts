import type { EpisodePosition } from '@/catalog/episodeKeys';
import type { NewRow } from '@/core/backend/database';
import { resolveMovieRuntimeSeconds, resolveRuntimeSeconds } from '@/playback/session';

import { entryId } from './viewing.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo, minutesAgo } from '../moments.ts';

type Session = NewRow<'playback_sessions'> & { id: string };

function sessionStart(member: string, title: AnyTitle, position: EpisodePosition | null) {
  return {
    id: uuid('session', member, title.mediaType, title.id),
    user_id: memberId(member),
    watchlist_id: entryId(member, title),
    tmdb_id: title.id,
    media_type: title.mediaType,
    season: position?.season ?? null,
    episode: position?.episode ?? null,
    runtime_seconds:
      title.mediaType === 'tv'
        ? resolveRuntimeSeconds(null, title.runtime)
        : resolveMovieRuntimeSeconds(title.runtime),
  };
}

/** A viewing paused yesterday after so many minutes. A running one would tick its episode by itself. */
export function pausedViewing(
  member: string,
  title: AnyTitle,
  position: EpisodePosition | null,
  minute: number,
  start: Date,
): Session {
  return {
    ...sessionStart(member, title, position),
    state: 'paused',
    started_at: daysAgo(start, 1, 20),
    paused_at: daysAgo(start, 1, 20 + minute),
    pause_count: 1,
    updated_at: daysAgo(start, 1, 20 + minute),
  };
}

export function liveSessionId(member: string): string {
  return uuid('live session', member);
}

/** A viewing that others see under "watching now". The server keeps its start time recent. */
export function liveViewing(
  member: string,
  title: AnyTitle,
  position: EpisodePosition | null,
  start: Date,
  isPaused = false,
): Session {
  return {
    ...sessionStart(member, title, position),
    id: liveSessionId(member),
    state: isPaused ? 'paused' : 'playing',
    started_at: minutesAgo(start, 10),
    paused_at: isPaused ? minutesAgo(start, 2) : null,
    pause_count: isPaused ? 1 : 0,
    updated_at: minutesAgo(start, 2),
  };
}
