import AsyncStorage from '@react-native-async-storage/async-storage';

import { getLocalUserId } from '@/core/account/currentUser';

import { addRecentSearch, getRecentSearches } from './recentSearches';

jest.mock('@/core/account/currentUser', () => ({ getLocalUserId: jest.fn(async () => 'member') }));

const add = (key: number) =>
  addRecentSearch({
    key: String(key),
    title: 'Title',
    posterPath: null,
    subtitle: 'Movie',
    screen: 'ShowDetail',
    params: {},
  });

test('the newest 15 distinct entries are kept, also over a broken value and parallel adds', async () => {
  await AsyncStorage.setItem('vondrel:recentSearches', '{"broken":true}');
  await Promise.all([...Array(16).keys(), 5].map(add));
  const keys = (await getRecentSearches()).map((entry) => Number(entry.key));
  expect(keys).toEqual([5, 15, 14, 13, 12, 11, 10, 9, 8, 7, 6, 4, 3, 2, 1]);

  jest.mocked(getLocalUserId).mockResolvedValue('another member');
  expect(await getRecentSearches()).toEqual([]);
});
