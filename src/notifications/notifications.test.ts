import { listenForTaps } from '@/platform/notifications';

import { initNotifications, onNavigationReady } from './notifications';

jest.mock('@/platform/notifications', () => ({
  hasNotifications: true,
  prepareNotifications: jest.fn(),
  askPermission: jest.fn(),
  listenForTaps: jest.fn(),
}));

test('the last tap before there are screens opens its title once there are, and only once', async () => {
  const navigation = { isReady: jest.fn(() => false), navigate: jest.fn() };
  await initNotifications(navigation as never);
  const [[tap]] = jest.mocked(listenForTaps).mock.calls as [Parameters<typeof listenForTaps>];
  const film = { target_screen: 'movie_detail', tmdb_id: '7', title: 'Minor Planets' };
  tap({ id: 'first', data: { ...film, tmdb_id: 1 } });
  tap({ id: 'second', data: film });
  onNavigationReady();
  expect(navigation.navigate).not.toHaveBeenCalled();

  navigation.isReady.mockReturnValue(true);
  onNavigationReady();
  tap({ id: 'second', data: film });
  await new Promise(requestAnimationFrame);
  const opened = navigation.navigate.mock.calls.map(([, target]) => target.params);
  expect(opened).toEqual([
    { screen: 'MoviesHome', pop: true },
    {
      screen: 'ShowDetail',
      initial: false,
      params: { result: expect.objectContaining({ id: 7 }) },
    },
  ]);
});
