import { hasListContent, listMetaLine, sortListsEmptyLast, withFollowChange } from './listRules';
import { getOfficialHub, hubOfOfficialList } from './official/officialHubs';
import { type ListRecord, normalizeList } from './service/records';

const updatedAt = '2026-03-04T10:00:00Z';
const raw = { id: 'a', title: 'A', visibility: 'public', updatedAt, createdAt: updatedAt } as const;
const list = (fields: Partial<ListRecord>) => ({ ...normalizeList(raw, 'user', null), ...fields });

test.each<[Partial<ListRecord>, string[]]>([
  [
    { relation: 'owned', ownerUsername: 'me', itemCount: 1 },
    ['Public', '1 title', 'Updated 5m ago'],
  ],
  [
    { relation: 'followed', ownerUsername: 'leo', itemCount: 8, followerCount: 1 },
    ['Public', '@leo', 'Following', '8 titles', '1 follower'],
  ],
  [{ ownerDisplayName: 'Leo', itemCount: 0 }, ['Public', 'Leo', '0 titles']],
  [{ sourceType: 'official' }, ['Live']],
  [{ sourceType: 'entity', category: 'network' }, ['TV Network']],
])('the card of %j reads %j', (fields, parts) => {
  expect(listMetaLine(list(fields), new Date('2026-03-04T10:05:00Z'))).toBe(parts.join('  ·  '));
});

test('a live list is not empty', () => {
  const lists = [0, 5, null, 2].map((itemCount) => list({ itemCount, sourceType: 'official' }));
  expect(sortListsEmptyLast(lists).map((one) => one.itemCount)).toEqual([5, null, 2, 0]);
  expect(lists.map(hasListContent)).toEqual([false, true, true, true]);
});

test('a follow moves the known follower count, and a list that is gone leaves', () => {
  const rows = [list({ followerCount: 3 }), list({ id: 'b' })];
  const followed = withFollowChange(rows, 'a', list({ isFollowed: true }));
  expect(followed.map((row) => row.followerCount)).toEqual([4, 0]);
  expect(withFollowChange(followed, 'a', list({}))).toEqual(rows);
  expect(withFollowChange(followed, 'a', null)).toEqual([rows[1]]);
});

test.each([
  ['genre', null, 'genres'],
  ['genre', 'best-documentaries', 'collections'],
  ['charts', 'certified-fresh', 'official'],
  ['charts', 'other', 'collections'],
  ['awards', 'certified-fresh', 'awards'],
  [null, null, 'collections'],
])('a list of category %s and slug %s is in the hub %s', (category, slug, hub) => {
  expect(hubOfOfficialList({ category, slug })).toBe(hub);
});

test('a route parameter that every object has is no hub', () => {
  expect(getOfficialHub('constructor')).toBeNull();
});
