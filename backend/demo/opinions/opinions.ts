/*
 * Turns short descriptions of what a member said into rows for reviews, comments and episode
 * feedback. All three builders derive ids and times of day from their arguments, so equal input
 * gives equal rows and other code can work out an id by calling the builder again.
 */
import type { NewRow } from '@/core/backend/database';

import type { AnyTitle } from '../catalogue/lists.ts';
import { hash } from '../catalogue/random.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';

type Said = { member: string; title: AnyTitle; days: number };
type Place = { season?: number; episode?: number };

/**
 * Scatters times over the day. The remainder stays below 170, under the limit of 179 in daysAgo,
 * so nothing is cut off: a hash of 1000 gives 150 minutes, which is 13:30 UTC.
 */
const minutesOf = (...parts: (string | number)[]) => hash(...parts) % 170;

/** A score with or without a written review, or a review without a score. */
export function review(
  start: Date,
  said: Said & { score?: number; body?: string },
): NewRow<'reviews'> {
  const { member, title, days, score, body } = said;
  const at = daysAgo(start, days, minutesOf('review', member, title.id));
  // The id leaves out score and text, so a member can have one review per title.
  return {
    id: uuid('review', member, title.mediaType, title.id),
    user_id: memberId(member),
    tmdb_id: title.id,
    media_type: title.mediaType,
    title: title.name,
    poster_path: title.posterPath,
    body: body ?? '',
    score: score ?? null,
    created_at: at,
    updated_at: at,
  };
}

/** A comment on a title, a season or an episode, or a reply to one. */
export function comment(
  start: Date,
  said: Said & Place & { body: string; parent?: string },
): NewRow<'comments'> & { id: string } {
  const { member, title, season = null, episode = null, days, body, parent = null } = said;
  // The text is part of the id, so one member can comment on a title several times. Season and
  // episode are not: the same words in two places would share an id.
  return {
    id: uuid('comment', member, title.mediaType, title.id, body),
    user_id: memberId(member),
    tmdb_id: title.id,
    media_type: title.mediaType,
    season,
    episode,
    parent_id: parent,
    body,
    created_at: daysAgo(start, days, minutesOf('comment', member, body)),
  };
}

/**
 * The publicComment is an id and is not checked here; it may belong to a comment that is gone.
 */
type Feelings = {
  rating: number;
  emotions?: string[];
  character?: { id: number; name: string };
  thought?: string;
  /** The comment that shows the thought to others. */
  publicComment?: string;
};

/** Feedback on an episode, or without one on the whole title. */
export function feedback(start: Date, said: Said & Place & Feelings): NewRow<'episode_activity'> {
  // A missing season or episode becomes 0 here, while comment uses null. Queries over the two
  // tables have to treat the whole title differently.
  const { member, title, season = 0, episode = 0, days } = said;
  const at = daysAgo(start, days, minutesOf('feedback', member, title.id, season, episode));
  return {
    id: uuid('feedback', member, title.mediaType, title.id, season, episode),
    user_id: memberId(member),
    tmdb_id: title.id,
    media_type: title.mediaType,
    season_number: season,
    episode_number: episode,
    watched_at: at,
    rating: said.rating,
    emotions: said.emotions ?? null,
    favorite_character_id: said.character?.id ?? null,
    favorite_character_name: said.character?.name ?? null,
    comment: said.thought ?? null,
    public_comment_id: said.publicComment ?? null,
    created_at: at,
    updated_at: at,
  };
}
