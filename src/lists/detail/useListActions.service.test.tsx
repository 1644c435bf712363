import { act, renderHook } from '@testing-library/react-native';

import { unwrap } from '@/core/backend/result';
import { createList, getList, updateList } from '@/lists/service/listService';
import { signInApp } from '@backend/testing/appMember';

import { useListActions } from './useListActions';

jest.mock('@react-navigation/native', () => ({ useNavigation: jest.fn() }));

test('renaming a list that another device has made private does not publish it', async () => {
  await signInApp();
  const shown = unwrap(await createList({ title: 'Diary', description: 'Mine' }));
  const { result } = renderHook(() => useListActions(shown, jest.fn(), jest.fn()));
  act(() => result.current.edit());
  unwrap(await updateList(shown.id, { isPublic: false }));
  await act(() => result.current.save({ ...result.current.draft!.fields, title: 'Notes' }));
  expect(unwrap(await getList(shown.id))).toMatchObject({
    title: 'Notes',
    description: 'Mine',
    visibility: 'private',
  });
});
