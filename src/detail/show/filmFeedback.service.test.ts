import { getTitleActivity } from '@/feedback/episodeActivity';
import { announceGroupItemFeedback } from '@/together/service/itemProgress';
import { currentGroupItems, type WatchedGroupItem } from '@/together/service/libraryBridge';
import type { LibraryRow } from '@/tracking/libraryRow';
import { signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { hydrateMovieFeedback, openMovieFeedback, saveFilmFeedback } from './filmFeedback';
import { createTitlePage } from './titleState';

jest.mock('@/together/service/libraryBridge', () => ({
  currentGroupItems: jest.fn(async () => []),
}));
jest.mock('@/together/service/itemProgress', () => ({
  announceGroupItemFeedback: jest.fn(async () => {}),
}));

const film = { tmdbId: 710_000, mediaType: 'movie' } as const;
const filmInGroups = [{ id: 'item', group_id: 'group', title: 'Marlow' }] as WatchedGroupItem[];
const announce = jest.mocked(announceGroupItemFeedback);

async function open(row: Partial<LibraryRow> = {}) {
  await signInApp();
  announce.mockClear();
  const title = { tmdb_id: film.tmdbId, media_type: 'movie', title: 'Marlow' } as const;
  const page = createTitlePage({ ...title, ...row });
  page.set({ filmInGroups });
  return page;
}

test('a refused save is not announced; one whose response is lost is announced once', async () => {
  const page = await open();
  expectWarning('[episodeActivity] refused');
  let restore = interceptRequests('POST', '/episode_activity', badRequest);
  expect(await saveFilmFeedback(page, { rating: 8 })).toMatchObject({ success: false });
  restore();
  expect(announce).not.toHaveBeenCalled();

  restore = loseResponses('POST', '/episode_activity');
  expect(await saveFilmFeedback(page, { rating: 8 })).toMatchObject({ success: true });
  restore();
  expect(announce.mock.calls).toEqual([['group', 'item', { rating: 8, item_title: 'Marlow' }]]);

  // Everybody can read the log of a public group.
  await saveFilmFeedback(page, { rating: 3, shareToFeed: false });
  expect(announce).toHaveBeenLastCalledWith('group', 'item', {
    rating: null,
    item_title: 'Marlow',
  });
});

test('groups that could not be read when the sheet opened are told all the same', async () => {
  const page = await open();
  page.set({ filmInGroups: null });
  expectWarning('[ShowDetail] groups of a film failed: refused');
  jest
    .mocked(currentGroupItems)
    .mockRejectedValueOnce(new Error('refused'))
    .mockResolvedValue(filmInGroups);
  await hydrateMovieFeedback(page, false);
  await saveFilmFeedback(page, { rating: 8 });
  await eventually(async () => expect(announce).toHaveBeenCalledTimes(1));
});

test("feedback is not announced in the next user's name", async () => {
  const page = await open();
  expectWarning('[userActivity] log failed: refused');
  const restore = interceptRequests('POST', '/user_activity', async () => {
    await signInApp();
    return badRequest();
  });
  expect(await saveFilmFeedback(page, { rating: 8 })).toMatchObject({ success: true });
  restore();
  expect(announce).not.toHaveBeenCalled();
  expect((await getTitleActivity(film)).data).toBeNull();
});

test('a slow load does not replace feedback that was saved meanwhile', async () => {
  const page = await open();
  const slow = holdResponses('POST', '/episode_activity');
  const load = hydrateMovieFeedback(page, true);
  await slow.arrival;
  await saveFilmFeedback(page, { rating: 9 });
  slow.release();
  await load;
  expect(page.get().titleActivity).toMatchObject({ rating: 9 });
});

test.each([
  ['unseen', []],
  ['already watched', ['watched']],
])('opening the feedback of an %s film brings no news of a watch', async (_, watched_episodes) => {
  const page = await open({ watched_episodes });
  jest.mocked(currentGroupItems).mockResolvedValue(filmInGroups);
  openMovieFeedback(page, { force: true });
  await saveFilmFeedback(page, { rating: 8 });
  expect((await getTitleActivity(film)).data).toMatchObject({ rating: 8, watched_at: null });
  expect(announce).toHaveBeenCalledTimes(1);
});
