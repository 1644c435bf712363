import { deferAndroidTickWork, scheduleAfterUi } from './deferredWork';

test('a tick does not wait for an idle moment, other deferred work does', () => {
  jest.useFakeTimers();
  globalThis.requestIdleCallback = jest.fn();
  const [tick, other] = [jest.fn(), jest.fn()];
  deferAndroidTickWork(tick);
  scheduleAfterUi(other, { androidDelayMs: 80 });
  jest.advanceTimersByTime(80);
  expect(tick).toHaveBeenCalled();
  expect(other).not.toHaveBeenCalled();
  jest.useRealTimers();
});
