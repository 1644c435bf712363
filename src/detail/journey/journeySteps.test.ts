import { setAppLocale, translate as t } from '@/i18n/i18n';

import { journeyGroups, type JourneyState } from './journeySteps';

beforeAll(() => setAppLocale('en'));

const steps = (state: JourneyState, canRemove = true) =>
  journeyGroups(t, state, canRemove).flatMap((group) => group.steps);
const current = (state: JourneyState) =>
  steps(state)
    .filter((step) => step.isCurrent)
    .map((step) => step.key);

test.each<[string, JourneyState, string[]]>([
  ['an untracked series', { isOngoing: true }, []],
  ['a series being watched', { status: 'watching' }, ['startNow']],
  ['a paused series', { status: 'watching', isPaused: true }, ['onHold']],
  ['a series seen so far', { status: 'completed', isOngoing: true }, ['caughtUp']],
  ['a series seen to its end', { status: 'completed' }, ['finished']],
  ['a series seen again', { status: 'rewatching' }, ['rewatching']],
  ['a film being seen again', { mediaType: 'movie', status: 'rewatching' }, ['watched']],
  ['a dropped film', { mediaType: 'movie', status: 'dropped' }, []],
])('%s stands at its step', (_case, state, keys) => {
  expect(current(state)).toEqual(keys);
});

test('what undoes tracking comes only with a status, removal only where it can be done', () => {
  const last = (state: JourneyState, canRemove?: boolean) => steps(state, canRemove).at(-1)?.key;
  expect(last({})).toBe('dropped');
  expect(last({ mediaType: 'movie' })).toBe('rewatched');
  expect(last({ status: 'planned' }, false)).toBe('resetProgress');
  expect(last({ mediaType: 'movie', status: 'planned' })).toBe('removeFromWatchlist');
});

test.each<[JourneyState, string, boolean]>([
  [{ mediaType: 'movie', status: 'rewatching' }, 'Watch it again', true],
  [{ status: 'completed', rewatchCycles: 7 }, 'Max 5 rewatches reached', true],
  [{ status: 'completed', canRewatch: true }, 'Watch it again', false],
])('the rewatch step of %j reads "%s"', (state, subtitle, isDisabled) => {
  const rewatch = steps(state).find((step) => step.action === 'onRewatch');
  expect(rewatch).toMatchObject({ subtitle, isDisabled });
});
