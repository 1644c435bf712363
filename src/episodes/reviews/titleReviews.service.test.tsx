/*
 * Exercises reading, showing and saving reviews against a backend, with rows that the tests store
 * themselves. Two tests call the reading functions directly, and two render the section and act as
 * a member would. Each test that stores reviews uses its own title number, so their rows do not
 * mix.
 */
import { randomUUID } from 'node:crypto';

import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { fetchAuthors } from '@/episodes/authors';
import { saveTitleFeedback } from '@/feedback/saveFeedback';
import { setAppLocale } from '@/i18n/i18n';
import { signInApp } from '@backend/testing/appMember';
import { newMember, serviceClient } from '@backend/testing/client';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { ReviewsSection } from './ReviewsSection';
import { fetchReviews, saveReview } from './titleReviews';

// Jest lifts this call above the imports, so the factory may not use imported names and loads its
// replacement through `requireActual`.
jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

test("reads written reviews and the user's own score, but no other scores", async () => {
  const title = { tmdbId: 900_002, mediaType: 'tv' } as const;
  const userId = await signInApp();
  const [writer, scorer, blank] = await Promise.all([newMember(), newMember(), newMember()]);
  // Four cases with the same score: the user's score alone, a written review, another member's
  // score alone, and a body of spaces. The last one passes a database filter on '' and must be
  // dropped afterwards.
  const rows = [
    { user_id: userId, body: '' },
    { user_id: writer.id, body: 'Slow, then superb.' },
    { user_id: scorer.id, body: '' },
    { user_id: blank.id, body: '  ' },
  ].map((row) => ({ ...row, score: 7, tmdb_id: title.tmdbId, media_type: title.mediaType }));
  await serviceClient().from('reviews').insert(rows).throwOnError();

  const { own, others, authors } = await fetchReviews(title, userId);
  expect(own).toMatchObject({ user_id: userId, score: 7 });
  // An array in `toMatchObject` must also match in length, so this proves that the scorer and the
  // blank review are gone.
  expect(others).toMatchObject([{ user_id: writer.id }]);
  // The user's profile is there although they have written nothing. Sorting removes the order of
  // the keys from the comparison.
  expect(Object.keys(authors).sort()).toEqual([userId, writer.id].sort());
});

test('finds an author among more ids than one URL can hold', async () => {
  const userId = await signInApp();
  // A thousand ids of 36 characters make over 36,000 characters. The one real member comes last,
  // so a lookup that stopped early would miss them.
  const ids = [...Array.from({ length: 1000 }, () => randomUUID()), userId];
  expect(Object.keys(await fetchAuthors(ids))).toEqual([userId]);
});

test('a review that could not be read cannot be written over', async () => {
  await setAppLocale('en');
  const title = { tmdbId: 900_003, mediaType: 'tv', title: 'Series', posterPath: null } as const;
  await saveReview(await signInApp(), title, { body: 'Worth it.', score: 8 });
  expectWarning('[Reviews] fetch failed: refused');
  // Makes the first read fail. It is lifted in `finally`, whether or not the message appears, so
  // the retry below reaches the backend.
  const restore = interceptRequests('GET', '/reviews', badRequest);
  render(<ReviewsSection {...title} />);
  await screen.findByText('Could not load reviews.').finally(restore);
  expect(screen.queryByText('Write your thoughts on this title')).toBeNull();

  // `getByRole` throws when it finds several, so this also checks that retry is the sole button.
  fireEvent.press(screen.getByRole('button'));
  await screen.findByText('Worth it.');
});

test('a review keeps the score and the text that were saved since the page opened', async () => {
  await setAppLocale('en');
  const film = { tmdbId: 900_004, mediaType: 'movie', title: 'Film', posterPath: null } as const;
  const userId = await signInApp();
  const openComposer = async (name: string) => fireEvent.press(await screen.findByText(name));
  const input = () => screen.getByPlaceholderText('Write your thoughts on this title…');
  const stored = async () => (await fetchReviews(film, userId)).own;

  render(<ReviewsSection {...film} />);
  await openComposer('Write your thoughts on this title');
  // Saved from outside the open composer. Nothing has been typed yet, so the field must take over
  // the new text.
  await act(() => saveTitleFeedback({ ...film, rating: 9, comment: 'Fun!' }));
  expect(input().props.value).toBe('Fun!');
  fireEvent.changeText(input(), 'Long and loved.');
  await fireEvent.press(screen.getByText('Save'));
  // It would be lost when the composer closes.
  await fireEvent.changeText(input(), 'Typed during the save');
  expect(input().props.value).toBe('Long and loved.');
  await screen.findByText('Long and loved.');
  // The draft held just the body, so the 9 from the other save must survive.
  expect(await stored()).toMatchObject({ body: 'Long and loved.', score: 9 });

  // From another device: the composer reads the row as it opens.
  const elsewhere = { body: 'Longer, still loved.', score: 10 };
  // Goes straight to the database, so no change is announced in the app; the composer's own read
  // has to find it.
  await serviceClient().from('reviews').update(elsewhere).eq('user_id', userId).throwOnError();
  await openComposer('Edit');
  await screen.findByText(/^10\/10/);
  expect(input().props.value).toBe('Longer, still loved.');
});
