import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';

import { randomId } from '@/core/values/randomId';
import { saveEpisodeFeedback } from '@/feedback/saveFeedback';
import { setAppLocale } from '@/i18n/i18n';
import { signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { type CommentsHandle, CommentsSection } from './CommentsSection';
import { loadCommentCount, loadFacts, loadPage, postComment, setLiked } from './discussion';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

const WAIT = { timeout: 15_000 };
let userId: string;
let titles = 905_000;

beforeAll(async () => {
  userId = await signInApp();
  await setAppLocale('en');
});

const newDiscussion = () => ({ tmdbId: ++titles, mediaType: 'tv', season: 1, episode: 2 }) as const;
const draft = (body: string) => ({ id: randomId(), body });
const button = (name: string | RegExp) =>
  screen.findByRole('button', { name, disabled: false }, WAIT);

test('each scope sees only its own comments', async () => {
  const episode = newDiscussion();
  const scopes = [
    episode,
    { ...episode, episode: null },
    { ...episode, season: null, episode: null },
  ];
  for (const [index, scope] of scopes.entries())
    await postComment(userId, scope, draft(`${index}`));
  for (const [index, scope] of scopes.entries()) {
    expect(await loadPage(scope, 0)).toMatchObject([{ body: `${index}` }]);
  }
});

test('a reply is posted once and does not hide a thread that failed to load', async () => {
  const discussion = newDiscussion();
  const parent = await postComment(userId, discussion, draft('Question'));
  await postComment(userId, discussion, draft('Earlier reply'), parent.id);
  render(<CommentsSection {...discussion} />);

  const toggle = await button('Reply');
  const allowReads = interceptRequests('GET', 'parent_id=eq.', badRequest);
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  fireEvent.press(toggle);
  fireEvent.changeText(await screen.findByPlaceholderText('Write a reply...', {}, WAIT), ' Mine ');
  await waitFor(
    () => expect(warn).toHaveBeenCalledWith(expect.stringContaining('replies fetch'), 'refused'),
    WAIT,
  );
  allowReads();
  warn.mockRestore();

  // A double tap whose response is lost, then another try.
  expectWarning('[Comments] reply failed: Network request failed');
  const allowPosts = loseResponses('POST', '/comments', { later: 'fail' });
  const send = await button('Post');
  act(() => {
    fireEvent.press(send);
    fireEvent.press(send);
  });
  await screen.findByText(/Check your connection/, {}, WAIT);
  const retry = await button('Post').finally(allowPosts);
  fireEvent.press(retry);
  await screen.findByText('Mine', {}, WAIT);
  expect(await loadCommentCount(discussion)).toBe(3);

  fireEvent.press(await button('Try again'));
  await screen.findByText('Earlier reply', {}, WAIT);
  expect(screen.getAllByText(/^(Earlier reply|Mine)$/).map((text) => text.props.children)).toEqual([
    'Earlier reply',
    'Mine',
  ]);
});

test('an earlier like shows after the comment, and comes back when unliking is refused', async () => {
  expectWarning('[Comments] like toggle failed: refused');
  const discussion = newDiscussion();
  const comment = await postComment(userId, discussion, draft('Liked'));
  let reads = holdResponses('GET', '/comment_likes');
  const overtaken = loadFacts([comment]);
  await reads.arrival;
  await setLiked(userId, comment.id, true);
  reads.release();
  expect(await overtaken).toMatchObject({ [comment.id]: { likedBy: [userId] } });
  await setLiked(userId, comment.id, true);
  reads = holdResponses('GET', '/comment_likes');
  render(<CommentsSection {...discussion} />);
  await screen.findByText('Liked', {}, WAIT).finally(reads.release);
  const heart = await button('Unlike, 1, Vondrel User');
  const restore = interceptRequests('DELETE', '/comment_likes', badRequest);
  fireEvent.press(heart);
  expect(screen.getByRole('button', { name: 'Like, 0, Vondrel User' })).toBeDisabled();
  await button('Unlike, 1, Vondrel User').finally(restore);
});

test('a thought saved with a rating joins the discussion that is open', async () => {
  const { season: seasonNumber, episode: episodeNumber, ...title } = newDiscussion();
  const discussion = { ...title, season: seasonNumber, episode: episodeNumber };
  await postComment(userId, discussion, draft('Earlier'));
  render(<CommentsSection {...discussion} />);
  await screen.findByText('Earlier', {}, WAIT);
  const rated = { ...title, seasonNumber, episodeNumber, title: 'Series', rating: 8 };
  await act(() => saveEpisodeFeedback({ ...rated, comment: 'A thought' }));
  await screen.findByText('A thought', {}, WAIT);
});

test('scrolling retries a failed first page and then loads the next', async () => {
  expectWarning('[Comments] load failed: refused');
  const discussion = newDiscussion();
  const rows = Array.from({ length: 16 }, (_, index) => ({
    user_id: userId,
    tmdb_id: discussion.tmdbId,
    media_type: 'tv' as const,
    season: 1,
    episode: 2,
    body: `Day ${index + 1}`,
    created_at: new Date(2024, 0, index + 1).toISOString(),
  }));
  await serviceClient().from('comments').insert(rows).throwOnError();
  const handle = createRef<CommentsHandle>();
  const restore = interceptRequests('GET', '/comments', badRequest);
  render(<CommentsSection ref={handle} {...discussion} />);
  await screen.findByText('Try again', {}, WAIT).finally(restore);

  const requests = jest.spyOn(globalThis, 'fetch');
  act(() => [1, 2, 3].forEach(() => handle.current?.loadMoreIfNeeded()));
  await screen.findByText('Day 16', {}, WAIT);
  const isPage = ([address]: unknown[]) => String(address).includes('parent_id=is.null');
  expect(requests.mock.calls.filter(isPage)).toHaveLength(1);
  requests.mockRestore();
  expect(screen.queryByText('Day 1')).toBeNull();
  act(() => handle.current?.loadMoreIfNeeded());
  await screen.findByText('Day 1', {}, WAIT);
});
