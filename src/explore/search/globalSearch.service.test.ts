import { unwrap } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { createList, updateList } from '@/lists/service/listService';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';

import { buildTopHits, globalSearch } from './globalSearch';

const usernames = async (text: string) =>
  (await globalSearch(text, { tab: 'users' })).users?.items.map((user) => user.username);

test('members are found by any text, but never the searcher', async () => {
  const id = await signInApp();
  const username = `u${id.slice(0, 8)}`;
  await supabase
    .from('profiles')
    .update({ username, display_name: `${username} "Ace" C:\\` })
    .eq('id', id)
    .throwOnError();
  expect(await usernames(username)).toEqual([]);

  await signInApp();
  for (const text of [username, `(${username})`, `${username} "ace`, '" C:\\']) {
    expect({ text, found: await usernames(text) }).toEqual({ text, found: [username] });
  }
  for (const text of ['zz",username.neq."zz', 'zz\\",id.not.is.null', '(,)']) {
    expect(await usernames(text)).toEqual([]);
  }
});

test('a failing source leaves the others, and cached results end with a change of lists or user', async () => {
  await signInApp();
  const list = unwrap(await createList({ title: 'Lantern secrets', isPublic: false }));
  const restore = interceptRequests('GET', '/entities', badRequest);
  const results = await globalSearch('lantern', { tab: 'unknown' });
  restore();
  expect(results.studios).toBeUndefined();
  expect(results.tvShows?.items.map((hit) => hit.name)).toContain('Lantern Street Clinic');
  expect(results.userLists?.items).toHaveLength(1);
  const whole = await globalSearch('lantern');
  expect(whole.studios?.items).toMatchObject([{ title: 'Lantern Works' }]);
  expect((await globalSearch(' LANTERN ')).studios).toBe(whole.studios);

  unwrap(await updateList(list.id, { title: 'Lantern diary' }));
  expect((await globalSearch('lantern')).userLists?.items).toMatchObject([
    { title: 'Lantern diary' },
  ]);

  await signInApp();
  expect((await globalSearch('lantern')).userLists?.items).toEqual([]);
});

test('a slice can span two of the catalogue’s pages', async () => {
  await signInApp();
  const slice = async (limit: number, offset: number) =>
    (await globalSearch('the', { tab: 'movie', limit, offset })).movies?.items;
  const all = await slice(24, 0);
  expect(all).toHaveLength(24);
  expect(await slice(6, 18)).toEqual(all?.slice(18));
});

test('top hits rank by name before popularity, and ties keep films first', () => {
  const movies = [
    { id: 1, title: 'A Dune Story', popularity: 900 },
    { id: 2, title: 'Dune Two' },
  ];
  const tvShows = [{ id: 3, name: 'Dune One' }];
  const people = [{ id: 4, title: ' dune ' }];
  const ids = (query: string, max?: number) =>
    buildTopHits({ movies, tvShows, people }, query, max).map((hit) => hit.id);
  expect(ids('Dune')).toEqual([4, 2, 3, 1]);
  expect(ids('', 0)).toEqual([1]);
});
