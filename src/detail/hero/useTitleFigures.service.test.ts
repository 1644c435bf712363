import { act, renderHook, waitFor } from '@testing-library/react-native';

import { supabase } from '@/core/backend/supabase';
import { saveTitleFeedback } from '@/feedback/saveFeedback';
import { addTitleToGoal } from '@/goals/addTitleToGoal';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { useTitleFigures } from './useTitleFigures';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

const film = { tmdbId: 710_001, mediaType: 'movie', title: 'Marlow' } as const;

test('the figures of a title follow feedback on it and the weekly goal, and stay when they cannot be read', async () => {
  const userId = await signInApp();
  const { result } = renderHook(() => useTitleFigures(film.tmdbId, film.mediaType));
  const none = { watchers: 0, comments: 0, reviews: 0, lists: 0, goals: 0 };
  await waitFor(() => expect(result.current.counts).toEqual(none));

  await act(() => saveTitleFeedback({ ...film, rating: 8, comment: 'Slow, and worth it.' }));
  await act(async () => addTitleToGoal({ ...film, tmdb_id: film.tmdbId }));
  const rated = {
    score: { score: 8, voteCount: 1 },
    counts: { ...none, comments: 1, reviews: 1, goals: 1 },
  };
  await waitFor(() => expect(result.current).toEqual(rated));

  expectWarning(
    '[socialCounts] rpc failed: refused',
    'figures failed: score refused',
    'figures failed: watchers unknown',
  );
  const restore = interceptRequests('POST', '/rpc/get_', badRequest);
  const comment = {
    user_id: userId,
    tmdb_id: film.tmdbId,
    media_type: 'movie',
    body: 'Again!',
  } as const;
  await act(async () => supabase.from('comments').insert(comment).throwOnError());
  const counts = { ...rated.counts, comments: 2 };
  await waitFor(() => expect(result.current).toEqual({ ...rated, counts })).finally(restore);
});
