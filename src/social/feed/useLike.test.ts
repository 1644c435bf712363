import { act, renderHook } from '@testing-library/react-native';

import type { Result } from '@/core/backend/result';

import { readWithLikes, useLike } from './useLike';

test('a like shows on every card of its post while it is saved, and a failure takes it back', async () => {
  const post = { id: 'post', viewer_has_liked: false, like_count: 5 };
  const liked = { id: 'post', viewer_has_liked: true, like_count: 6 };
  const answers: ((result: Result<unknown>) => void)[] = [];
  const save = jest.fn(
    (_liked: boolean) => new Promise<Result<unknown>>((resolve) => answers.push(resolve)),
  );
  const answer = (success: boolean) =>
    act(async () =>
      answers.shift()!(success ? { success, data: null } : { success, error: 'Refused' }),
    );
  const onSaved = jest.fn();
  const forYou = renderHook(() => useLike(post, save, onSaved)).result;
  const following = renderHook(() => useLike(post, save)).result;
  const shown = () => [forYou.current, following.current].map((like) => like.count);

  await act(async () => void forYou.current.toggle());
  expect(shown()).toEqual([6, 6]);
  expect(await readWithLikes(async () => [post])).toEqual([liked]);

  // The other card's tap waits for the first, so that the backend gets them in order.
  await act(async () => void following.current.toggle());
  expect(save.mock.calls).toEqual([[true]]);
  await answer(true);
  expect(save.mock.calls).toEqual([[true], [false]]);
  expect(shown()).toEqual([5, 5]);
  await answer(false);
  expect(shown()).toEqual([6, 6]);
  expect(await readWithLikes(async () => [liked])).toEqual([liked]);

  await act(async () => void forYou.current.toggle());
  await answer(true);
  expect(shown()).toEqual([5, 5]);
  expect(onSaved).toHaveBeenCalledTimes(1);
});
