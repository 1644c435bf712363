import type { LibraryStatus } from '@/core/backend/database';
import { setAppLocale, translate as t } from '@/i18n/i18n';

import { localizedRewatchSubtitle, localizedTvStatus } from './statusLabels';

beforeAll(() => setAppLocale('en'));

test.each([
  ['Returning Series', { label: 'Returning', tone: 'success' }],
  ['Canceled', { label: 'Canceled', tone: 'danger' }],
  ['On Strike', { label: 'On Strike', tone: 'gray' }],
  ['', null],
])('series status %p', (status, shown) => {
  expect(localizedTvStatus(t, status)).toEqual(shown);
});

const REWATCHES: [string, boolean, LibraryStatus, number, boolean, string][] = [
  ['a pass under way, at the limit', true, 'rewatching', 5, false, 'In progress · 5/5 done'],
  ['a first pass under way', true, 'rewatching', 0, false, 'In progress'],
  ['the limit reached', true, 'completed', 5, true, 'Max 5 rewatches reached'],
  ['a film just rewatched', false, 'rewatching', 2, false, 'Watch it again · 2/5'],
  ['watched once', true, 'completed', 0, true, 'Watch it again'],
  ['never watched', true, 'planned', 0, false, 'Watch it once first'],
];
test.each(REWATCHES)('rewatch step: %s', (_case, isTv, status, cycles, canRewatch, text) => {
  expect(localizedRewatchSubtitle(t, { isTv, status, cycles, canRewatch })).toBe(text);
});
