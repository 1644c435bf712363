import { act, renderHook, waitFor } from '@testing-library/react-native';

import { signInApp } from '@backend/testing/appMember';
import { newMember } from '@backend/testing/client';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { followUser } from './follows';
import { useFollowStates } from './useFollowStates';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

test('nobody passes for not followed while that could not be read', async () => {
  await signInApp();
  const [first, second] = [await newMember(), await newMember()];
  await followUser(first.id);
  const { result, rerender } = renderHook(useFollowStates, { initialProps: [first.id] });
  await waitFor(() => expect(result.current.get(first.id)).toBe(true));

  expectWarning('follow states failed: refused');
  const restore = interceptRequests('GET', '/follows', badRequest);
  await act(async () => rerender([first.id, second.id]));
  await waitFor(() => expect(jest.mocked(fetch)).toHaveBeenCalled()).finally(restore);
  expect([first, second].map(({ id }) => result.current.get(id))).toEqual([true, undefined]);
});
