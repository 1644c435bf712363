import { bumpEpoch, getEpoch, invalidateAll } from './epochs';
import { createFreshnessGate } from './freshness';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a gate is stale before a load, after its time and when one of its domains moved', () => {
  const gate = createFreshnessGate({ ttlMs: 60_000, domains: ['watchlist'] });
  expect(gate.isStale()).toBe(true);

  gate.markSynced();
  bumpEpoch('lists');
  jest.advanceTimersByTime(59_999);
  expect(gate.isStale()).toBe(false);
  jest.advanceTimersByTime(1);
  expect(gate.isStale()).toBe(true);

  gate.markSynced();
  bumpEpoch('watchlist');
  expect(gate.isStale()).toBe(true);
});

test('invalidating everything leaves domains alone that were never bumped', () => {
  const before = getEpoch('watchlist');
  invalidateAll();
  expect(getEpoch('watchlist')).toBe(before + 1);
  expect(getEpoch('ratings')).toBe(0);
});
