/*
 * Builds the rows of the member 'friend': library entries, two paused playback sessions and two
 * reviews. Titles are looked up in the catalogue, and its start is handed to the viewing and
 * review helpers, so nothing here reads the clock.
 */
import type { Catalogue } from '../catalogue/catalogue.ts';
import { entryRows } from '../library/entryRows.ts';
import { pausedViewing } from '../library/sessions.ts';
import {
  filmEntry,
  type FilmViewing,
  seriesEntry,
  type SeriesViewing,
} from '../library/viewing.ts';
import { review } from '../opinions/opinions.ts';
import type { Rows } from '../rows.ts';

/** The friend on the other side of everything shared: 16 titles, few opinions. */
export function kianRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const member = 'friend';
  // Takes the first three of the last nine older films without a mood: of 30 such films, those at
  // indexes 21, 22 and 23. The assertions below need at least three to exist.
  const [older, another, third] = catalogue
    .filmsOf('older')
    .filter((film) => !film.mood)
    .slice(-9);
  // Without runs, as for S15, the entry gets added 25; with runs, added stays undefined.
  const series = (label: `S${string}`, ...runs: NonNullable<SeriesViewing['runs']>) =>
    seriesEntry(
      member,
      { series: catalogue.byLabel(label), runs, added: runs.length ? undefined : 25 },
      start,
    );
  const film = (title: FilmViewing['film'], ...seen: number[]) =>
    filmEntry(member, { film: title, seen, added: seen.length ? undefined : 25 }, start);

  // The paused titles, S02 and F15, and the reviewed ones, F21 and S23, also have library entries
  // here, so change them together.
  return {
    ...entryRows([
      series('S34', [8, 80, 60], [2, 15, 8], [1, 1, 1]),
      series('S04', [8, 60, 45], [3, 30, 20]),
      series('S15'),
      series('S02', [3, 40, 22]),
      film(catalogue.byLabel('F03')),
      film(catalogue.byLabel('F15')),

      series('S17', [4, 180, 178]),
      series('S23', [10, 160, 151]),
      series('S33', [12, 130, 112]),
      film(catalogue.byLabel('F01'), 300),
      film(catalogue.byLabel('F19'), 94),
      film(catalogue.byLabel('F21'), 201),
      film(catalogue.byLabel('F23'), 71),
      film(older!, 220),
      film(another!, 35),
      film(third!, 242),
    ]),
    playback_sessions: [
      pausedViewing(member, catalogue.byLabel('S02'), { season: 1, episode: 4 }, 21, start),
      pausedViewing(member, catalogue.byLabel('F15'), null, 52, start),
    ],
    reviews: [
      review(start, { member, title: catalogue.byLabel('F21'), days: 200, score: 8 }),
      review(start, { member, title: catalogue.byLabel('S23'), days: 150, score: 7 }),
    ],
  };
}
