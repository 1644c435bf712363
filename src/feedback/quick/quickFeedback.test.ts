import { navigationRef } from '@/core/navigation';
import { getQuickFeedbackPromptEnabled } from '@/feedback/promptFlags';

import { quickFeedbackFromMovieTick } from './items';
import { consumeQuickFeedbackCallbacks } from './navigateToQuickFeedback';
import { isQuickFeedbackOpen } from './openState';
import { openQuickFeedback, openTvTickQuickFeedback } from './quickFeedback';

jest.mock('@/feedback/promptFlags', () => ({ getQuickFeedbackPromptEnabled: jest.fn() }));
jest.mock('@/core/navigation', () => ({
  navigationRef: { isReady: jest.fn(() => true), navigate: jest.fn() },
}));
const flag = jest.mocked(getQuickFeedbackPromptEnabled);
const { isReady, navigate } = jest.mocked(navigationRef);

const film = quickFeedbackFromMovieTick({ tmdb_id: 7, title: 'Film', poster_path: null });

beforeEach(() => {
  jest.useFakeTimers();
  navigate.mockClear();
});
afterEach(() => jest.useRealTimers());

test('the prompt opens once the screen is at rest, and its callbacks are taken once', async () => {
  flag.mockResolvedValue({ success: true, data: true });
  const onClosed = jest.fn();
  await openQuickFeedback(film, { onClosed });
  expect(navigate).not.toHaveBeenCalled();
  // Rewards wait already, or a level-up would flash up before the prompt.
  expect(isQuickFeedbackOpen()).toBe(true);
  jest.runAllTimers();
  const [route, { item, callbackId }] = navigate.mock.calls[0] as unknown as [
    string,
    { item: object; callbackId: string },
  ];
  expect([route, item]).toEqual(['QuickFeedback', film]);
  expect(consumeQuickFeedbackCallbacks(callbackId).onClosed).toBe(onClosed);
  expect(consumeQuickFeedbackCallbacks(callbackId)).toEqual({});
});

test('whoever waits for the prompt goes on when it cannot open', async () => {
  const onClosed = jest.fn();
  flag.mockResolvedValueOnce({ success: true, data: true });
  isReady.mockReturnValueOnce(false);
  await openQuickFeedback(film, { onClosed });
  jest.runAllTimers();
  expect(onClosed).toHaveBeenCalledTimes(1);

  flag.mockResolvedValueOnce({ success: true, data: false });
  await openQuickFeedback(film, { onClosed });
  expect(isQuickFeedbackOpen()).toBe(false);
  // The flag that was read last decides while the backend is out of reach.
  flag.mockResolvedValueOnce({ success: false, error: 'offline' });
  await openQuickFeedback(film, { onClosed });
  await openQuickFeedback({ ...film, tmdbId: NaN }, { onClosed });
  jest.runAllTimers();
  expect(onClosed).toHaveBeenCalledTimes(4);
  expect(navigate).not.toHaveBeenCalled();
});

test('only a stored tick asks, about the episode that it marked', () => {
  const open = jest.fn();
  const row = {
    media_type: 'tv' as const,
    tmdb_id: 1,
    title: 'Show',
    up_next_season: 2,
    up_next_episode: 4,
  };
  // A gap that was left behind: the furthest watched episode is another one.
  const tick = {
    updated: { status: 'watching', last_watched_season: 3, last_watched_episode: 1 },
    ticked: { season: 2, episode: 4, name: 'The Fourth' },
  } as const;
  openTvTickQuickFeedback(open, row, 'optimistic', tick);
  openTvTickQuickFeedback(open, row, 'confirmed');
  expect(open).not.toHaveBeenCalled();
  openTvTickQuickFeedback(open, row, 'confirmed', tick);
  expect(open.mock.calls).toEqual([
    [
      expect.objectContaining({
        seasonNumber: 2,
        episodeNumber: 4,
        episodeName: 'The Fourth',
        activityType: 'watched',
      }),
    ],
  ]);
});
