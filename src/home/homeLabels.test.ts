import { displayName } from './homeLabels';

test.each([
  [{ username: 'mina', name: 'Other' }, 'x@y.test', 'Mina'],
  [{}, 'kian@y.test', 'Kian'],
  [{}, undefined, ''],
])('the display name of %j and %s', (user_metadata, email, expected) => {
  expect(displayName({ user_metadata, email })).toBe(expected);
});
