import { busyWith } from './busy.ts';
import { communityLibraries } from './libraries.ts';
import { community } from './members.ts';
import { communityComments, communityFeedback, communityReviews } from './opinions.ts';
import { trackedEntry } from './trackedEntry.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import { entryRows } from '../library/entryRows.ts';
import { liveViewing } from '../library/sessions.ts';
import type { Entry } from '../library/viewing.ts';
import { tidewaterRows } from '../opinions/tidewater.ts';
import { mergeRows, type Rows } from '../rows.ts';

/** The other 30 members; their votes fill the gaps that the main accounts leave. */
export function communityRows(catalogue: Catalogue, minaTitles: AnyTitle[], accounts: Rows): Rows {
  const { start } = catalogue;
  const libraries = communityLibraries(catalogue, minaTitles);
  const entries = [...libraries].flatMap(([member, tracked]) =>
    withFavourites(tracked.map((one) => trackedEntry(member, one, start))),
  );
  return mergeRows([
    entryRows(entries),
    {
      reviews: communityReviews(catalogue, libraries, accounts.reviews ?? []),
      playback_sessions: liveSessions(catalogue),
    },
    communityFeedback(catalogue),
    communityComments(catalogue),
    tidewaterRows(catalogue),
  ]);
}

const FAVOURITES = 3;

/** Three of each kind, preferably those that the member finished. */
function withFavourites(entries: Entry[]): Entry[] {
  for (const kind of ['movie', 'tv']) {
    const begun = entries.filter(({ row }) => row.media_type === kind && row.last_progress_at);
    const finishedFirst = begun.sort(
      (one, other) =>
        Number(other.row.status === 'completed') - Number(one.row.status === 'completed'),
    );
    for (const { row } of finishedFirst.slice(0, FAVOURITES)) {
      Object.assign(row, { is_favorite: true, favorited_at: row.last_progress_at });
    }
  }
  return entries;
}

/** What others see under "watching now". */
function liveSessions(catalogue: Catalogue) {
  return community.flatMap((member) =>
    busyWith(catalogue, member).flatMap(({ title, live }) => {
      if (!live) return [];
      const { episode, isPaused } = live;
      const place = episode && { season: episode.season, episode: episode.number };
      return liveViewing(member, title, place, catalogue.start, isPaused);
    }),
  );
}
