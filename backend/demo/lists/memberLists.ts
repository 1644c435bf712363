/*
 * Builds the rows for the members' title lists and for the follows on two of them. minaLists and
 * communityLists describe each list as a plain List, rowsOf turns one into a lists row with its
 * list_items, and memberListRows merges the results. backdateLists is a separate step that needs
 * the items to be in the database already.
 */
import type { Sql } from '../../database/database.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import { between, pickSome } from '../catalogue/random.ts';
import { joinedDaysAgo } from '../community/members.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import { mergeRows, type Rows } from '../rows.ts';

type List = {
  member: string;
  name: string;
  description?: string;
  isPrivate?: boolean;
  titles: AnyTitle[];
  /** Days before the start on which it was made. */
  days: number;
};

/**
 * The same member and name must give the same id each time, because memberListRows calls this
 * again to follow lists that rowsOf has built. Two lists of one member therefore need different
 * names.
 */
export const listId = (member: string, name: string) => uuid('list', member, name);

function minaLists(minaTitles: AnyTitle[]): List[] {
  const member = 'demo';
  return [
    {
      member,
      name: 'Rainy Evenings',
      description: 'For when the tea is made and nobody is going out.',
      titles: pickSome(minaTitles, 22, 'rainy'),
      days: 240,
    },
    {
      member,
      name: 'Just for Me',
      isPrivate: true,
      titles: pickSome(minaTitles, 6, 'private'),
      days: 120,
    },
    { member, name: 'Next Winter', titles: [], days: 16 },
  ];
}

function communityLists(catalogue: Catalogue): List[] {
  const today = daysAgo(catalogue.start, 0);
  // daysAgo returns ISO text, so this compares strings: a bare day such as 2024-05-01 sorts before
  // 2024-05-01T11:00:00.000Z, and a film released that day still counts. Films without a date are
  // left out.
  const films = catalogue.films.filter(({ releaseDate }) => releaseDate && releaseDate < today);
  const series = catalogue.crowdPool().filter(({ mediaType }) => mediaType === 'tv');
  const mixed = catalogue.crowdPool();
  // A list's age is 60 per cent of the time since its member joined, rounded up: 101 days give
  // 60.6, so 61.
  const list = (member: string, name: string, pool: AnyTitle[], description?: string): List => ({
    member,
    name,
    description,
    titles: pickSome(pool, between(8, 29, 'list size', name), 'list', name),
    days: Math.ceil(joinedDaysAgo(member) * 0.6),
  });
  // Puts S01 at position 1, which makes the list one title longer than the size drawn in list.
  const withTidewater = (plain: List) => ({
    ...plain,
    titles: [catalogue.byLabel('S01'), ...plain.titles],
  });
  return [
    withTidewater(
      list('leo_parsa', 'Worth the Slow Start', series, 'Give each of them three episodes.'),
    ),
    list('leo_parsa', 'Nines and Tens', films, 'Everything I would defend in public.'),
    withTidewater(list('jun_ito', 'One More Episode', series)),
    withTidewater(
      list('nadia_w', 'Weather as a Character', mixed, 'Fog, snow, rain, and some people.'),
    ),
    list('ava_lin', 'Seen Twice', films, 'Imported from Letterboxd.'),
    list('tessa_r', 'Weekend Queue', mixed, 'Imported from Trakt'),
    list('omid_film', 'برای شب‌های بلند', films, 'فیلم‌هایی که با چای می‌چسبند.'),
    list('kofi_b', 'Family Night Treaty', films, 'The only ones that all four of us agree on.'),
    list('carmen_sol', 'Sunday Matinee', films),
    list('bjorn_h', 'Long Winter Stock', series, 'Enough to last until March.'),
    list('shirin_m', 'Talked About for Days', mixed),
    list('amara_o', 'Start Here', mixed, 'What I tell friends who ask.'),
    list('minji_k', 'Commute Companions', series),
    list('hugo_film', 'Better on a Big Screen', films, 'Or at least with the lights off.'),
    { ...list('leo_parsa', 'Guilty Pleasures', mixed), isPrivate: true },
  ];
}

/**
 * Items are spread evenly over the life of the list. With 240 days and 22 titles, the first was
 * added 240 days ago, the twelfth 120 and the last 11 (10.9 rounded up). An empty list maps no
 * titles, so nothing is divided by zero.
 */
function rowsOf({ member, name, description, isPrivate, titles, days }: List, start: Date): Rows {
  const id = listId(member, name);
  const madeAt = daysAgo(start, days);
  return {
    lists: [
      {
        id,
        user_id: memberId(member),
        name,
        description: description ?? null,
        is_public: !isPrivate,
        created_at: madeAt,
        updated_at: madeAt,
      },
    ],
    list_items: titles.map((title, index) => ({
      id: uuid('list item', id, index),
      list_id: id,
      tmdb_id: title.id,
      media_type: title.mediaType,
      title: title.name,
      poster_path: title.posterPath,
      position: index + 1,
      added_at: daysAgo(start, Math.ceil(days * (1 - index / titles.length)), index + 1),
    })),
  };
}

/** The members' own lists, and the two that Mina follows. */
export function memberListRows(catalogue: Catalogue, minaTitles: AnyTitle[]): Rows {
  const { start } = catalogue;
  // These names must match the ones in communityLists letter for letter, or the follow would refer
  // to a list that does not exist.
  const followed = [
    listId('leo_parsa', 'Worth the Slow Start'),
    listId('jun_ito', 'One More Episode'),
  ];
  return mergeRows([
    ...[...minaLists(minaTitles), ...communityLists(catalogue)].map((list) => rowsOf(list, start)),
    {
      list_follows: followed.map((id, index) => ({
        id: uuid('list follow', id),
        follower_id: memberId('demo'),
        list_id: id,
        created_at: daysAgo(start, 70 - index * 45),
      })),
    },
  ]);
}

/** Inserting the items has stamped their lists with the present time. */
export async function backdateLists(sql: Sql): Promise<void> {
  // A list without items has no row in the subquery, so it keeps the updated_at that rowsOf gave
  // it.
  await sql.exec(`
    update public.lists set updated_at = newest.added_at
    from (select list_id, max(added_at) as added_at from public.list_items group by list_id) newest
    where newest.list_id = lists.id`);
}
