/*
 * Renders a keyed list in strict mode and looks at two things: the opacity of each row's
 * container, which tells whether its entrance has begun, and the mount effects recorded in
 * `mounted`, which would betray a remount.
 */
import { act, render, screen } from '@testing-library/react-native';
import { StrictMode, useEffect } from 'react';
import { View } from 'react-native';

import { expectWarning } from '@backend/testing/warnings';

import { FADE_FROM } from './motion';
import { StaggerItem } from './StaggerItem';
import { useStaggerSeen } from './useStaggerEntrance';

const mounted = jest.fn();

function Row({ id }: { id: string }) {
  useEffect(() => mounted(id), [id]);
  return <View testID={id} />;
}

function List({ ids }: { ids: string[] }) {
  const seen = useStaggerSeen();
  return ids.map((id, index) => (
    <StaggerItem key={id} id={id} index={index} seen={seen}>
      <Row id={id} />
    </StaggerItem>
  ));
}

/** Of these rows those that have not begun to appear yet. */
const hidden = (ids: string[]) =>
  ids.filter((id) => {
    // Climbs to the nearest host element, whose type is a string. A plain `View` there has no
    // animated style and so counts as visible.
    let container = screen.getByTestId(id).parent;
    while (container && typeof container.type !== 'string') container = container.parent;
    return container?.props.jestAnimatedStyle?.value.opacity === FADE_FROM;
  });

test('a row enters once, among the first eight, and never remounts', () => {
  jest.useFakeTimers();
  // Strict mode objects to the way in which the animation library finds its views.
  expectWarning('findNodeHandle is deprecated in StrictMode');
  const ids = Array.from({ length: 10 }, (_, index) => `row ${index}`);
  const list = render(<List ids={ids} />, { wrapper: StrictMode });
  expect(hidden(ids)).toEqual(ids.slice(0, 8));

  // The eighth row waits 7 × 30 = 210 ms and fades for 220, so all entrances are over by 430 ms.
  act(() => jest.advanceTimersByTime(600));
  mounted.mockClear();
  const refreshed = ['new row', ...ids];
  list.rerender(<List ids={refreshed} />);
  expect(hidden(refreshed)).toEqual(['new row']);
  // A set, because strict mode can run the effect of a fresh row twice.
  expect(new Set(mounted.mock.calls.flat())).toEqual(new Set(['new row']));
});
