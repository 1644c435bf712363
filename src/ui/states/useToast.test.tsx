import { act, renderHook } from '@testing-library/react-native';

import { useToast } from './useToast';

test('a message that arrives as the last one has faded out shows', async () => {
  const { result } = await renderHook(() => useToast());
  await act(() => result.current.showToast('one'));
  const { onHide } = result.current.toast!.props;
  await act(() => {
    result.current.showToast('two');
    onHide?.();
  });
  expect(result.current.toast?.props.message).toBe('two');
  await act(() => result.current.toast!.props.onHide?.());
  expect(result.current.toast).toBeNull();
});
