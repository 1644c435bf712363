/*
 * Covers how the hook's choice and the copy on the device keep in step: what is restored, what is
 * saved and which one wins.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react-native';

import { expectWarning } from '@backend/testing/warnings';

import { useArrangeBy } from './useArrangeBy';

/**
 * Has to match the key that the hook builds from the scope "library", or the tests would fill an
 * entry that it does not read.
 */
const KEY = 'tolvek_arrange_by:library';
const store = (value: unknown) => AsyncStorage.setItem(KEY, JSON.stringify(value));
const stored = async () => JSON.parse((await AsyncStorage.getItem(KEY)) ?? 'null');

test('restores the stored choice, flips it and saves it', async () => {
  // "sideways" is no direction, so only the key is restored and "name" shows its default, "asc".
  await store({ key: 'name', dir: 'sideways' });
  const { result } = renderHook(() => useArrangeBy('library'));
  // The first render comes before the read has finished.
  expect(result.current).toMatchObject({ key: 'recommended', dir: null });
  await waitFor(() => expect(result.current).toMatchObject({ key: 'name', dir: 'asc' }));
  act(() => result.current.toggleDirection());
  expect(result.current.dir).toBe('desc');
  expect(await stored()).toEqual({ key: 'name', dir: 'desc' });
  // Selecting the active option again resets its direction to the default.
  act(() => result.current.select('name'));
  expect(await stored()).toEqual({ key: 'name', dir: 'asc' });
});

test('a choice made before the stored one is read wins', async () => {
  await store({ key: 'name', dir: 'asc' });
  const { result } = renderHook(() => useArrangeBy('library'));
  act(() => result.current.select('progress'));
  // Lets the pending read finish, so that a stored value overwriting the choice would be noticed.
  await act(async () => {});
  expect(result.current).toMatchObject({ key: 'progress', dir: 'desc' });
});

test('an invalid stored value leaves the recommended order', async () => {
  expectWarning('[arrangeBy] could not read saved preference: Unexpected token');
  // An unknown key, JSON that is no object, and text that is no JSON. Only the last one throws and
  // causes the warning.
  for (const text of ['{"key":"colour","dir":"asc"}', '7', 'not json']) {
    await AsyncStorage.setItem(KEY, text);
    const { result } = renderHook(() => useArrangeBy('library'));
    await act(async () => {});
    expect(result.current.key).toBe('recommended');
  }
});
