import { act, renderHook } from '@testing-library/react-native';

import { useToast } from './useToast';

test('browsers say a toast, as its region is there before it', async () => {
  const { result } = await renderHook(() => useToast());
  expect(result.current.toast.props['aria-live']).toBe('polite');
});

test('a message that arrives as the last one has faded out shows', async () => {
  const { result } = await renderHook(() => useToast());
  const shown = () => result.current.toast.props.children;
  await act(() => result.current.showToast('one'));
  const { onHide } = shown().props;
  await act(() => {
    result.current.showToast('two');
    onHide?.();
  });
  expect(shown().props.message).toBe('two');
  await act(() => shown().props.onHide());
  expect(shown()).toBeUndefined();
});
