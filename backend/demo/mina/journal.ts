/*
 * Turns a table of steps into journal rows for one member. Each step names an activity type, a
 * title label and an age in days; the title's details are filled in from the catalogue.
 */
import type { NewRow } from '@/core/backend/database';

import type { Catalogue } from '../catalogue/catalogue.ts';
import { memberId, uuid } from '../ids.ts';
import { entryId } from '../library/viewing.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

/**
 * Taken from the row type, so the details in a step are checked against what the column accepts.
 */
type Meta = NewRow<'user_activity'>['meta'];

/** One entry of every kind that a journal can hold. F28 is no longer in the library. */
const steps: [type: string, label: string, days: number, meta?: Meta][] = [
  ['rated', 'S01', 1, { rating: 8, season: 2, episode: 2, episode_name: null }],
  ['caught_up', 'S08', 5],
  ['watched_trailer', 'F05', 6],
  ['marked_watched', 'F19', 10],
  ['started_watching', 'S26', 17],
  ['started_rewatching', 'S23', 20],
  ['jumped_to_episode', 'S04', 27, { season: 2, episode: 1 }],
  ['planned_to_watch', 'S13', 30],
  ['reminder_enabled', 'F08', 30],
  ['removed_from_watchlist', 'F28', 38],
  ['reset_progress', 'S15', 43],
  ['dropped', 'S22', 48],
  ['put_on_hold', 'S19', 52],
  ['finished_watching', 'S18', 60],
];

/**
 * The days repeat those of the library: F19 was seen 10 days ago in minaFilms, and S23 was begun
 * again 20 days ago in minaSeries. Move them together.
 */
export function minaJournal(catalogue: Catalogue): Rows {
  return {
    user_activity: steps.map(([type, label, days, meta = {}]) => {
      const title = catalogue.byLabel(label);
      // The id depends on the type alone, so a second step of the same type would get the same id.
      return {
        id: uuid('journal', type),
        user_id: memberId('demo'),
        type,
        tmdb_id: title.id,
        media_type: title.mediaType,
        title: title.name,
        poster_path: title.posterPath,
        watchlist_id: entryId('demo', title),
        meta,
        created_at: daysAgo(catalogue.start, days, 174),
      };
    }),
  };
}
