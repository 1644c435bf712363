import { act, renderHook } from '@testing-library/react-native';

import { supabase } from '@/core/backend/supabase';
import { getTitleActivity } from '@/feedback/episodeActivity';
import { saveTitleFeedback } from '@/feedback/saveFeedback';
import { signInApp } from '@backend/testing/appMember';

import { quickFeedbackFromMovieTick } from './items';
import { useQuickFeedbackForm } from './useQuickFeedbackForm';

const film = { tmdb_id: 733, title: 'Saffron Engine', poster_path: null };

test('a quick reaction adds to earlier feedback, its public comment and its review', async () => {
  await signInApp();
  await saveTitleFeedback({
    tmdbId: film.tmdb_id,
    rating: 9,
    favoriteCharacterId: 5,
    favoriteCharacterName: 'Ines',
    emotions: { brilliant: true },
    comment: 'What an ending!',
    containsSpoilers: true,
    shareToFeed: false,
  });
  const stored = async () => ({
    feedback: (await getTitleActivity({ tmdbId: film.tmdb_id })).data,
    comments: (await supabase.from('comments').select().eq('tmdb_id', film.tmdb_id)).data,
    review: (await supabase.from('reviews').select('body, score').eq('tmdb_id', film.tmdb_id)).data,
  });
  const before = await stored();

  const item = quickFeedbackFromMovieTick(film);
  const { result } = renderHook(() => useQuickFeedbackForm({ item, onClose: jest.fn() }));
  act(() => result.current.setRating(2));
  act(() => result.current.setRating(null));
  act(() => result.current.setThought('Hm'));
  act(() => result.current.setThought(''));
  act(() => result.current.toggleEmotion('funny'));
  await act(() => result.current.save());
  const emotions = ['brilliant', 'funny'];
  expect(await stored()).toEqual({
    ...before,
    feedback: { ...before.feedback, emotions, updated_at: expect.any(String) },
  });

  act(() => result.current.setRating(7));
  await act(() => result.current.save());
  expect(await stored()).toMatchObject({
    feedback: { rating: 7, emotions, comment: 'What an ending!', share_to_feed: false },
    comments: before.comments,
    review: [{ body: 'What an ending!', score: 7 }],
  });
});
