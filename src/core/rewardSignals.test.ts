/*
 * Checks with fake timers that repeated badge requests collapse into one signal and that one
 * throwing listener doesn't keep the others from hearing it.
 */
import { expectWarning } from '@backend/testing/warnings';

import { requestBadgeEvaluation, subscribeBadgeEvaluation } from './rewardSignals';

test('a burst of requests gives one look, and a failing listener stops nobody', () => {
  expectWarning('[signal] listener failed: of the listener');
  jest.useFakeTimers();
  const heard = jest.fn();
  const stops = [
    subscribeBadgeEvaluation(() => {
      throw new Error('of the listener');
    }),
    subscribeBadgeEvaluation(heard),
    subscribeBadgeEvaluation(heard),
  ];
  for (let request = 0; request < 3; request += 1) {
    requestBadgeEvaluation();
    // Each step is shorter than the 700 ms delay, so every request restarts the wait.
    jest.advanceTimersByTime(300);
  }
  expect(heard).not.toHaveBeenCalled();
  // 300 ms have passed since the last request; these 400 complete the delay. The listener was
  // subscribed twice but is called once.
  jest.advanceTimersByTime(400);
  expect(heard).toHaveBeenCalledTimes(1);
  stops.forEach((stop) => stop());
  requestBadgeEvaluation();
  jest.runAllTimers();
  expect(heard).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
