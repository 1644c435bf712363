import { supabase } from '@/core/supabase';
import { signInApp } from '@backend/testing/appMember';

import { readOwnReview, saveOwnScore } from './ownScore';

test('a score never touches the written review in its row', async () => {
  const userId = await signInApp();
  const title = { tmdbId: 900_001, mediaType: 'tv', title: 'Tidewater Line' } as const;

  expect(await readOwnReview(userId, title)).toEqual({ score: null, body: '' });
  // As after a failed read: the row is new, and then the text in it is unknown.
  expect(await saveOwnScore(userId, title, 7, null)).toBeNull();
  expect(await readOwnReview(userId, title)).toEqual({ score: 7, body: '' });
  await supabase.from('reviews').update({ body: 'Slow, then superb.' }).eq('user_id', userId);
  expect(await saveOwnScore(userId, title, 9, null)).toBeNull();
  expect(await readOwnReview(userId, title)).toEqual({ score: 9, body: 'Slow, then superb.' });

  expect(await saveOwnScore(userId, title, 11, null)).toEqual(expect.any(String));
});
