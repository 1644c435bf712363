/*
 * Builds two override rows for episodes in the latest season of a series, keeping the air date
 * that the catalogue gives.
 */
import type { Catalogue } from '../catalogue/catalogue.ts';
import { memberId } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

/** Two air dates that an admin has corrected, one of them with a time. */
export function airTimeRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const correction = (label: `S${string}`, number: number, reason: string) => {
    const series = catalogue.byLabel(label);
    // `number` counts from 1, and the season must have that many episodes, or reading the result
    // throws.
    const episode = series.seasons.at(-1)!.episodes[number - 1]!;
    return {
      tmdb_id: series.id,
      season_number: episode.season,
      episode_number: episode.number,
      air_date: episode.airDate,
      reason,
      created_by: memberId('admin'),
    };
  };
  // Held in a variable because the airstamp reuses its date: 16:30 UTC plus 3:30 is 20:00 on the
  // same day.
  const withTime = correction('S01', 6, 'The network moved it to the evening.');
  return {
    tmdb_episode_air_overrides: [
      // Eight in the evening in Tehran.
      { ...withTime, airstamp: `${withTime.air_date}T16:30:00Z`, updated_at: daysAgo(start, 2) },
      {
        ...correction('S12', 6, 'Back after the winter break.'),
        airstamp: null,
        updated_at: daysAgo(start, 9),
      },
    ],
  };
}
