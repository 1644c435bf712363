import { act, renderHook } from '@testing-library/react-native';

import { reportSessionUser } from '@/core/account/userChange';
import { expectWarning } from '@backend/testing/warnings';

import { addFeedComment, getFeedPostComments } from './feedService';
import type { FeedPost } from './posts';
import { usePostComments } from './usePostComments';

jest.mock('./feedService', () => ({ addFeedComment: jest.fn(), getFeedPostComments: jest.fn() }));

test('a card that scrolls back into the feed has its comments at once, but not those of another account', async () => {
  const comment = { id: 'c', body: 'Hello', created_at: '2026-03-04T10:00:00Z', user: null };
  jest.mocked(getFeedPostComments).mockResolvedValue({ success: true, data: [comment] });
  const post = { id: 'p', comment_count: 1 } as FeedPost;
  const mount = () => renderHook(() => usePostComments(post, null, () => {}));

  reportSessionUser('ann');
  const first = mount();
  await act(async () => {});
  first.unmount();
  const second = mount();
  expect(second.result.current.list).toMatchObject([{ id: 'c' }]);
  second.unmount();

  reportSessionUser('bob');
  expect(mount().result.current.list).toEqual([]);
  await act(async () => {});
});

test('a comment stays while the others load; a refused one leaves, and its text returns to the field', async () => {
  expectWarning('[feed] comment failed: Refused');
  let refuse = () => {};
  jest
    .mocked(addFeedComment)
    .mockReturnValue(
      new Promise((resolve) => (refuse = () => resolve({ success: false, error: 'Refused' }))),
    );
  jest.mocked(getFeedPostComments).mockResolvedValue({ success: true, data: [] });
  const post = { id: 'new', comment_count: 1 } as FeedPost;
  const { result } = renderHook(() => usePostComments(post, null, () => {}));
  act(() => result.current.setText('Hello'));
  act(() => result.current.send());
  await act(async () => {});
  expect(result.current).toMatchObject({ isLoading: false, list: [{ body: 'Hello' }], text: '' });
  await act(async () => refuse());
  expect(result.current).toMatchObject({ list: [], text: 'Hello' });
});
