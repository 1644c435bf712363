import type { Catalogue } from '../catalogue/catalogue.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import type { Episode } from '../catalogue/types.ts';
import type { Run } from '../library/viewing.ts';

/** Who saw the latest episode of S01 yesterday. */
export const yesterdaysViewers = [
  ...['leo_parsa', 'nadia_w', 'tessa_r', 'carmen_sol', 'bjorn_h'],
  ...['priya_s', 'reza_t', 'mateo_rv', 'member30'],
];
/** Who saw F02 right after its digital release. */
const NEW_AT_HOME = ['pieter_vd', 'shirin_m', 'ingrid_b', 'lena_hoff', 'sam_okoro', 'freya_d'];
/** Who is discussing S30 this week. */
export const mapReaders = ['leo_parsa', 'ava_lin', 'tessa_r', 'jun_ito', 'carmen_sol'];

type Watching = { label: string; isPaused?: boolean };

/** Who is watching at this moment. kofi_b does not share it, so nobody sees him among the others. */
const WATCHING: Record<string, Watching> = {
  ava_lin: { label: 'S01' },
  jun_ito: { label: 'S01' },
  minji_k: { label: 'S01' },
  hugo_film: { label: 'S01' },
  kofi_b: { label: 'S01' },
  luca_serra: { label: 'F30' },
  yara_n: { label: 'F30' },
  omid_film: { label: 'S34' },
  amara_o: { label: 'S08', isPaused: true },
  tomasz_k: { label: 'F02' },
};

/** How far they are with these series when they press play: all but the latest episode. */
const BEFORE_THE_LATEST: Record<string, Run[]> = {
  S01: [
    [10, 200, 120],
    [4, 28, 7],
  ],
  S34: [
    [8, 90, 60],
    [2, 15, 8],
  ],
  S08: [[5, 40, 12]],
};

/** A title that a member must have, and how far they are with it: episodes by day, or days of a film. */
export type Busy = {
  title: AnyTitle;
  runs?: Run[];
  seen?: number[];
  /** The viewing that is under way. */
  live?: { episode: Pick<Episode, 'season' | 'number'> | null; isPaused: boolean };
};

const LATEST: Record<string, Pick<Episode, 'season' | 'number'>> = {
  S01: { season: 2, number: 5 },
  S34: { season: 2, number: 3 },
  S08: { season: 1, number: 6 },
};

export function busyWith(catalogue: Catalogue, member: string): Busy[] {
  const title = (label: string) => catalogue.byLabel(label);
  const busy: Busy[] = [];
  if (yesterdaysViewers.includes(member)) {
    const whole: Run[] = [
      [10, 210, 130],
      [4, 28, 7],
      [1, 1, 1],
    ];
    busy.push({ title: title('S01'), runs: whole });
  }
  const fresh = NEW_AT_HOME.indexOf(member);
  if (fresh >= 0) busy.push({ title: title('F02'), seen: [1 + (fresh % 4)] });
  const reader = mapReaders.indexOf(member);
  if (reader >= 0)
    busy.push({ title: title('S30'), runs: [[5 - (reader % 2), 31, 3 + (reader % 2)]] });
  const watching = WATCHING[member];
  if (watching) {
    const { label, isPaused = false } = watching;
    busy.push({
      title: title(label),
      runs: BEFORE_THE_LATEST[label],
      live: { episode: LATEST[label] ?? null, isPaused },
    });
  }
  return busy;
}
