/*
 * Checks the form hook against edits made while a save is running: they must survive the response
 * and stop the form from closing. A later save without such edits then closes it once.
 */
import { act, renderHook } from '@testing-library/react-native';

import { emptyProfile, type ProfileRecord, saveMyProfile } from '@/profile/profileRecord';

import { useProfileForm } from './useProfileForm';

const mockGoBack = jest.fn();
// The factory builds one navigation object for all renders, so the hook's closing effect does not
// see a changed dependency. The arrow function around `mockGoBack` delays reading that constant
// until it has been assigned.
jest.mock('@react-navigation/native', () => {
  const navigation = { isFocused: () => true, goBack: () => mockGoBack() };
  return { useNavigation: () => navigation };
});
jest.mock('@/profile/profileRecord', () => ({
  ...jest.requireActual<object>('@/profile/profileRecord'),
  saveMyProfile: jest.fn(),
}));

test('what is typed during a save stays, and keeps the form open', async () => {
  jest.useFakeTimers();
  const stored = { ...emptyProfile(), username: 'mina', display_name: 'Mina' };
  const { result } = renderHook(() => useProfileForm({ userId: 'ann', profile: stored }));
  let respond = (_saved: ProfileRecord) => {};
  jest.mocked(saveMyProfile).mockReturnValue(new Promise((resolve) => (respond = resolve)));

  act(() => result.current.change({ displayName: 'Mina K.', localAvatarUri: 'file:photo' }));
  // `void` keeps the promise from `act`, which would otherwise wait for a response that has not
  // been given yet.
  act(() => void result.current.save.run());
  act(() => result.current.change({ bio: 'Later' }));
  await act(async () => respond({ ...stored, display_name: 'Mina K.', avatar_url: '/photo' }));
  act(() => jest.runAllTimers());
  // The sent photo gives way to the stored address, as it was not edited again during the save;
  // the bio was, so it makes the form savable.
  expect(result.current).toMatchObject({
    draft: { displayName: 'Mina K.', bio: 'Later' },
    photo: '/photo',
    canSave: true,
  });
  expect(mockGoBack).not.toHaveBeenCalled();

  // The mock returns the same, already resolved promise, so this save finishes with no edit in
  // between.
  await act(() => result.current.save.run());
  act(() => jest.runAllTimers());
  expect(mockGoBack).toHaveBeenCalledTimes(1);
});
