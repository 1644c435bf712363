import { type Account, portrait } from '../accounts/account.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { pick } from '../catalogue/random.ts';

type MemberRow = {
  username: string;
  name?: string;
  /** Days before the start. */
  joined: number;
  /** The face that the picture shows, w for a woman or m for a man; without it there is none. */
  face?: 'w' | 'm';
  bio?: string;
  profile?: Account['profile'];
};

const rows: MemberRow[] = [
  {
    username: 'leo_parsa',
    name: 'Leo Parsa',
    joined: 402,
    face: 'm',
    bio: 'Rates everything, regrets nothing.',
  },
  {
    username: 'nadia_w',
    name: 'Nadia Weiss',
    joined: 377,
    face: 'w',
    bio: 'Slow films, long walks.',
  },
  { username: 'ava_lin', name: 'Ava Lin', joined: 351 },
  { username: 'avaxlin', name: 'Ava X. Lin', joined: 166, face: 'w' },
  {
    username: 'omid_film',
    name: 'Omid',
    joined: 333,
    face: 'm',
    bio: 'فیلم، چای، باران.',
    profile: { show_followers: false, show_following: false },
  },
  {
    username: 'tessa_r',
    name: 'Tessa Rowe',
    joined: 318,
    face: 'w',
    profile: { show_watch_time: false },
  },
  { username: 'jun_ito', joined: 290, face: 'm' },
  {
    username: 'kofi_b',
    name: 'Kofi Boateng',
    joined: 262,
    face: 'm',
    bio: 'Here for the end credits.',
    profile: { share_watching_now: false },
  },
  { username: 'stillframe', name: 'Still Frame', joined: 247, profile: { discoverable: false } },
  { username: '', joined: 205 },
  {
    username: 'carmen_sol',
    name: 'Carmen Solís',
    joined: 391,
    face: 'w',
    bio: 'Mysteries with soup.',
  },
  { username: 'bjorn_h', name: 'Bjørn Hauge', joined: 364, face: 'm' },
  {
    username: 'shirin_m',
    name: 'شیرین',
    joined: 229,
    face: 'w',
    bio: 'سریال‌های کوتاه، جمعه‌های بلند.',
  },
  { username: 'pieter_vd', name: 'Pieter van Dam', joined: 214, face: 'm' },
  {
    username: 'amara_o',
    name: 'Amara Obi',
    joined: 188,
    face: 'w',
    bio: 'Documentaries before breakfast.',
  },
  { username: 'luca_serra', name: 'Luca Serra', joined: 151, face: 'm' },
  {
    username: 'minji_k',
    name: 'Minji Kwon',
    joined: 139,
    face: 'w',
    bio: 'Sixteen episodes, one evening.',
  },
  { username: 'hugo_film', name: 'Hugo Lacroix', joined: 117, face: 'm' },
  { username: 'yara_n', name: 'Yara Nasser', joined: 96, face: 'w', bio: 'Ask me about S2.' },
  {
    username: 'tomasz_k',
    name: 'Tomasz Król',
    joined: 58,
    face: 'm',
    bio: 'Black and white, mostly black.',
  },
  { username: 'priya_s', name: 'Priya Sen', joined: 52, face: 'w' },
  { username: 'reza_t', name: 'Reza Tehrani', joined: 44, face: 'm' },
  { username: 'ingrid_b', name: 'Ingrid Berg', joined: 35, face: 'w' },
  { username: 'mateo_rv', name: 'Mateo Rivas', joined: 27, face: 'm', bio: 'I cry at trailers.' },
  { username: 'lena_hoff', name: 'Lena Hoffmann', joined: 21, face: 'w' },
  { username: 'sam_okoro', name: 'Sam Okoro', joined: 16 },
  { username: 'freya_d', name: 'Freya Dahl', joined: 11, face: 'w' },
  { username: 'dariush_p', name: 'Dariush', joined: 6, face: 'm' },
  { username: 'chloe_wt', name: 'Chloe Whitt', joined: 4, face: 'w' },
  { username: 'ravi_k', name: 'Ravi Kumar', joined: 2, face: 'm' },
];

/** The one who never chose a username signs in by number. */
const NAMELESS = 'member30';

/** The e-mail names of the community, in the order of the table. */
export const community = rows.map((row) => row.username || NAMELESS);

export function joinedDaysAgo(member: string): number {
  return rows[community.indexOf(member)]?.joined ?? 0;
}

export function communityAccounts(catalogue: Catalogue): Account[] {
  const covers = catalogue.crowdPool().filter((title) => title.backdropPath);
  return rows.map((row, index) => {
    const cover = row.bio ? pick(covers, 'cover', row.username) : null;
    return {
      name: row.username || NAMELESS,
      joined: row.joined,
      profile: {
        username: row.username || null,
        display_name: row.name ?? null,
        // Among the generated cast members, odd numbers are women.
        avatar_url: row.face ? portrait(7_000_201 + index * 2 + (row.face === 'w' ? 0 : 1)) : null,
        bio: row.bio ?? null,
        backdrop_path: cover?.backdropPath ?? null,
        backdrop_title: cover?.name ?? null,
        ...row.profile,
      },
    };
  });
}
