import { parseWidgetTarget } from './widgetTarget';

test.each([
  ['vondrel://widget/continue', 'continue'],
  ['VONDREL://Widget/Upcoming-Shows?from=home', 'upcoming-shows'],
  ['vondrel://widget/', undefined],
  ['vondrel://auth/callback', undefined],
  [null, undefined],
])('the target of %s', (url, target) => {
  expect(parseWidgetTarget(url)).toBe(target);
});
