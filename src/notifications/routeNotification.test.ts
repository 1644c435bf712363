import { Linking } from 'react-native';

import { setTogetherAccessCache } from '@/core/account/togetherAccess';
import { navigateToQuickFeedback } from '@/feedback/quick/navigateToQuickFeedback';

import type { PushPayload } from './pushPayload';
import { routeNotification } from './routeNotification';

jest.mock('@/feedback/quick/navigateToQuickFeedback', () => ({
  navigateToQuickFeedback: jest.fn(),
}));

/** The last thing that the data opens, as its name and parameters; null if nothing. */
async function open(data: PushPayload) {
  let opened: unknown[] | null = null;
  jest.spyOn(Linking, 'openURL').mockImplementation(async (url) => (opened = ['url', url]));
  jest.mocked(navigateToQuickFeedback).mockImplementation((item) => (opened = ['prompt', item]));
  const navigate = jest.fn((route, params) => {
    opened = route === 'Main' ? [params.params.screen, params.params.params] : [route, params];
  });
  const isRouted = routeNotification({ navigate } as never, data);
  await new Promise(requestAnimationFrame);
  expect(isRouted).toBe(!!opened);
  return opened;
}

test.each<[PushPayload, string, unknown]>([
  [{ type: 'admin_broadcast', payload: { link: 'HTTPS://a.test' } }, 'url', 'HTTPS://a.test'],
  [
    {
      type: 'watch_feedback',
      tmdb_id: 7,
      payload: '{"title":" A ","media_type":"movie","season":2}',
    },
    'prompt',
    { tmdbId: 7, title: 'A', mediaType: 'movie', seasonNumber: 0 },
  ],
  [{ type: 'badge_unlocked' }, 'Badges', undefined],
  [{ type: 'feedback_reply' }, 'MyFeedback', undefined],
  [
    { target_screen: 'feedback', payload: { feedback_id: 'f' } },
    'FeedbackThread',
    { feedbackId: 'f' },
  ],
  [{ target_screen: 'recap' }, 'Recap', { kind: 'month', period: null }],
  [
    { target_screen: 'recap', kind: 'month', payload: { kind: 'year', period: '2025' } },
    'Recap',
    { kind: 'year', period: '2025' },
  ],
  [
    { type: 'new_follower', body: ' @a.b_1 ' },
    'PublicProfile',
    { profile: { displayName: 'a.b_1' } },
  ],
  [{ type: 'new_follower', payload: '{"username":"ann"}' }, 'PublicProfile', { username: 'ann' }],
  [
    { type: 'together', group_id: 'g', payload: { group_id: 'h' } },
    'GroupDetail',
    { groupId: 'g' },
  ],
  [
    { type: 'feed_like', target_screen: 'show_detail', tmdb_id: 7 },
    'TogetherHome',
    { initialTab: 'feed' },
  ],
  [{ type: 'goal_reminders', target_screen: 'goal_home' }, 'GoalHome', undefined],
  [
    { target_screen: 'show_detail', tmdb_id: '7' },
    'ShowDetail',
    { result: { id: 7, media_type: 'tv' } },
  ],
  [
    { target_screen: 'movie_detail', tmdb_id: 7, media_type: 'tv' },
    'ShowDetail',
    { result: { media_type: 'movie' } },
  ],
])('%j opens %s', async (data, name, params) => {
  expect(await open(data)).toMatchObject([name, params]);
});

test.each<PushPayload>([
  { target_screen: 'link', link: 'javascript:alert(1)' },
  { type: 'admin_broadcast', payload: '{"link":"https://a.test"}' },
  { type: 'admin_broadcast', target_screen: 'show_detail', tmdb_id: 7 },
  { type: 'watch_feedback', tmdb_id: 7, payload: { title: 'A', tmdb_id: 'x' } },
  { type: 'watch_feedback', payload: 'null' },
  { type: 'new_follower', body: '@ann and others', payload: '{' },
  { type: 'new_follower', username: { trim: 1 }, body: 5 },
  { type: 'together', payload: [] },
  { target_screen: 'show_detail', tmdb_id: { valueOf: 1, toString: 1 } },
  { type: 'tv_new_episodes', tmdb_id: 7 },
])('%j opens nothing', async (data) => {
  expect(await open(data)).toBeNull();
});

test('without access to Together, groups and the feed stay closed', async () => {
  setTogetherAccessCache(false);
  expect(await open({ type: 'together', group_id: 'g' })).toBeNull();
  expect(await open({ type: 'feed_comment' })).toBeNull();
  setTogetherAccessCache(true);
});
