import { getGoalsState } from '@/goals/goalStore';
import { ensureI18nSync } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { addToGoal } from './addToGoal';

jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

const film = { tmdbId: 720_000, mediaType: 'movie', title: 'Marlow', posterPath: null } as const;
const entry = {
  tmdb_id: film.tmdbId,
  media_type: 'movie',
  title: null,
  poster_path: null,
} as const;

test('a title added while the account changes reaches neither the goal nor the screen of the next user', async () => {
  await ensureI18nSync().changeLanguage('en');
  await signInApp();
  const restore = interceptRequests('GET', '/goal_state', async () => {
    restore();
    await signInApp();
    return badRequest();
  });
  expectWarning('[goals] title refs insert failed');
  await addToGoal(entry, film);
  expect(showDialog).not.toHaveBeenCalled();
  expect((await getGoalsState()).activeGoal).toBeNull();

  await addToGoal(entry, film);
  expect(jest.mocked(showDialog).mock.calls.map(([title]) => title)).toEqual(['Added to Goal']);
});
