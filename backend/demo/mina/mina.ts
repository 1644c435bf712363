/*
 * Puts together everything that belongs to the main demo member. Series and films become library
 * entries first, one watch is then adjusted in place, and the result is merged with paused
 * sessions, follows, feedback, journal and opinions.
 */
import { minaFeedback } from './feedback.ts';
import { minaFilms } from './films.ts';
import { followedRows } from './followed.ts';
import { minaJournal } from './journal.ts';
import { minaOpinions } from './opinions.ts';
import { minaSeries } from './series.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { entryRows } from '../library/entryRows.ts';
import { pausedViewing } from '../library/sessions.ts';
import { entryId, filmEntry, seriesEntry } from '../library/viewing.ts';
import { mergeRows, type Rows } from '../rows.ts';

export function minaRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const member = 'demo';
  const library = entryRows([
    ...minaSeries(catalogue).map((viewing) => seriesEntry(member, viewing, start)),
    ...minaFilms(catalogue).map((viewing) => filmEntry(member, viewing, start)),
  ]);
  // Returns the row itself and not a copy, so setting minutes on it changes the library that is
  // merged below. The episode has to be among the runs in minaSeries; if it were missing, the
  // assignment would throw.
  const watchOf = (label: `S${string}`, season: number, episode: number) =>
    library.watch_log.find(
      (watch) =>
        watch.watchlist_id === entryId(member, catalogue.byLabel(label)) &&
        watch.season === season &&
        watch.episode === episode,
    )!;
  // The player did not know how long this one is.
  watchOf('S03', 1, 3).minutes = null;

  // The sessions fit the library: S27 has 13 watched episodes in its runs, so the paused one is
  // episode 14, and F15 is still unseen. A film has no season or episode, hence null.
  return mergeRows([
    library,
    {
      playback_sessions: [
        pausedViewing(member, catalogue.byLabel('S27'), { season: 1, episode: 14 }, 9, start),
        pausedViewing(member, catalogue.byLabel('F15'), null, 37, start),
      ],
    },
    followedRows(catalogue),
    minaFeedback(start),
    minaJournal(catalogue),
    minaOpinions(catalogue),
  ]);
}
