/*
 * Lists the series in one member's library as viewings, from which minaRows makes the entries.
 * Progress is given as runs of episodes, and columns sets single values by hand where a state
 * cannot be told from the runs. Sessions, journal and opinions refer to the same labels and days,
 * so a change here often needs one there.
 */
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { SeriesViewing } from '../library/viewing.ts';
import { daysAgo } from '../moments.ts';

/** Her 30 series. Between them they show every state that a series can be in. */
export function minaSeries(catalogue: Catalogue): SeriesViewing[] {
  const at = (days: number) => daysAgo(catalogue.start, days);
  // The label type catches a film label at compile time, and the omitted field means that callers
  // cannot pass a series of their own.
  const viewing = (label: `S${string}`, fields: Omit<SeriesViewing, 'series'>): SeriesViewing => ({
    series: catalogue.byLabel(label),
    ...fields,
  });
  // Finished series become favourites the day after their last episode: S17 ends 150 days ago and
  // is marked 149 days ago. S25 was never tracked, so it is marked on the day it was added.
  const favourite = (days: number) => ({ is_favorite: true, favorited_at: at(days) });
  // These four describe one next episode and are cleared together; clearing only some would leave
  // half an episode behind.
  const noUpNext = {
    up_next_season: null,
    up_next_episode: null,
    up_next_episode_name: null,
    up_next_remaining: null,
  };
  // Looked up separately because S27 overrides its title with nameFa, and viewing does not hand
  // the series back to its caller.
  const brigade = catalogue.byLabel('S27');

  // A run holds a number of episodes, then how many days ago the first and the last were seen. S18
  // shows it: 12 and 48 make the sixty episodes of KETTLE_COMMENT, and its second run ends at 130,
  // the day in completed_at. Runs under "again" belong to a later viewing, so S23 is complete with
  // 10 and has 5 of them seen again.
  return [
    // In the middle of it, up to date, or with a little to catch up.
    viewing('S01', {
      runs: [
        [10, 325, 240],
        [2, 1, 1],
      ],
    }),
    viewing('S02', {
      runs: [
        [1, 15, 15],
        [1, 5, 5],
      ],
    }),
    viewing('S03', {
      runs: [
        [2, 16, 12],
        [1, 3, 3],
      ],
    }),
    viewing('S04', {
      runs: [
        [8, 48, 30],
        [4, 27, 20],
      ],
    }),
    viewing('S05', {
      runs: [
        [10, 60, 12],
        [1, 6, 6],
      ],
    }),
    viewing('S06', {
      runs: [
        [8, 190, 150],
        [8, 60, 25],
      ],
    }),
    viewing('S07', {
      runs: [
        [8, 345, 300],
        [8, 290, 236],
        [5, 34, 6],
      ],
    }),
    viewing('S08', { runs: [[6, 40, 5]] }),
    viewing('S09', { runs: [[8, 53, 4]] }),
    viewing('S10', { runs: [[8, 240, 200]] }),
    viewing('S11', {
      runs: [
        [10, 340, 300],
        [4, 49, 28],
      ],
      columns: { next_checked_at: at(3) },
    }),
    viewing('S12', {
      runs: [
        [8, 360, 310],
        [5, 52, 24],
      ],
    }),

    viewing('S13', { added: 30 }),
    viewing('S14', { added: 30 }),
    viewing('S15', { added: 90 }),

    viewing('S16', { runs: [[12, 263, 260]], undated: true }),
    viewing('S17', { runs: [[4, 153, 150]], columns: favourite(149) }),
    viewing('S18', {
      runs: [
        [12, 425, 425],
        [48, 415, 130],
      ],
      added: 426,
      // Seen twice more since, the last time without logging single episodes.
      columns: {
        ...favourite(129),
        rewatch_count: 2,
        completed_at: at(130),
        last_progress_at: at(60),
      },
    }),
    viewing('S19', { runs: [[8, 95, 70]], columns: { status: 'on_hold', episode_runtime: null } }),
    viewing('S20', { runs: [[5, 56, 45]] }),
    viewing('S21', { runs: [[7, 130, 95]] }),
    viewing('S22', { runs: [[2, 122, 120]], columns: { status: 'dropped' } }),

    viewing('S23', {
      runs: [[10, 405, 370]],
      again: [
        [4, 20, 11],
        [1, 8, 8],
      ],
      columns: { rewatch_count: 1 },
    }),
    viewing('S24', {
      runs: [[6, 272, 262]],
      again: [
        [4, 19, 12],
        [1, 2, 2],
      ],
    }),
    // An untracked favourite has no episode data.
    viewing('S25', {
      added: 80,
      columns: {
        ...favourite(80),
        ...noUpNext,
        status: null,
        aired_episodes: null,
        behind_count: null,
      },
    }),
    viewing('S26', { runs: [[4, 17, 11]], columns: noUpNext }),
    viewing('S27', {
      runs: [
        [12, 45, 13],
        [1, 7, 7],
      ],
      columns: { title: brigade.nameFa },
    }),
    viewing('S28', { runs: [[16, 215, 180]], columns: { episode_runtime: null } }),
    viewing('S29', { runs: [[6, 20, 10]], columns: { original_language: null, genres: null } }),
    viewing('S36', {
      runs: [
        [12, 150, 110],
        [6, 60, 16],
      ],
    }),
  ];
}
