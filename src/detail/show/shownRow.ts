import type { LibraryStatus } from '@/core/database';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import { type LibraryRow, MOST_REWATCHES } from '@/tracking/libraryRow';

/** What the title page shows of a library row. */
export type ShownRow = {
  /** Null while the title has no row. */
  id: string | null;
  status: LibraryStatus | null;
  watchedKeys: EpisodeKey[];
  rewatchKeys: EpisodeKey[];
  /** Finished rewatch passes. */
  rewatchPasses: number;
  isFavorite: boolean;
  lastProgressAt: string | null;
  airFacts: AirFacts;
};

type AirFacts = Partial<
  Pick<
    LibraryRow,
    'up_next_season' | 'up_next_episode' | 'behind_count' | 'aired_episodes' | 'show_status'
  >
>;

/** Takes a whole row, a part of one, or nothing for a title that has none. */
export function toShownRow(row: Partial<LibraryRow>): ShownRow {
  return {
    id: row.id ?? null,
    status: row.status ?? null,
    watchedKeys: row.watched_episodes ?? [],
    rewatchKeys: row.rewatch_episodes ?? [],
    rewatchPasses: Math.min(MOST_REWATCHES, Math.max(0, Number(row.rewatch_count) || 0)),
    isFavorite: row.is_favorite ?? false,
    lastProgressAt: row.last_progress_at ?? null,
    airFacts: {
      up_next_season: row.up_next_season,
      up_next_episode: row.up_next_episode,
      behind_count: row.behind_count,
      aired_episodes: row.aired_episodes,
      show_status: row.show_status,
    },
  };
}

/** A change that the member made, shown before it is stored. */
export type Gesture = {
  /** What it does to a row. */
  apply: (row: ShownRow) => ShownRow;
  /** Of ticks: stores them. False when they were refused, which is said; rejects when they are lost. */
  store?: () => Promise<boolean>;
  /** Ticks that could not be stored. They show until the row is read again, and are stored with the next. */
  isFailed?: boolean;
};

/** A row with changes laid over it. */
export function withGestures(row: ShownRow, gestures: Gesture[]): ShownRow {
  return gestures.reduce((changed, gesture) => gesture.apply(changed), row);
}
