/*
 * Renders a byline against a fake clock and moves that clock forward, to check that the label
 * changes without new props.
 */
import { act, render, screen } from '@testing-library/react-native';

import { Byline } from './FeedComments';

test('the age of a post grows while the feed stays open', () => {
  jest.useFakeTimers({ now: Date.parse('2026-03-04T10:00:20Z') });
  render(<Byline user={null} time="2026-03-04T10:00:15+00:00" size={14} />);
  expect(screen.getByText('Just now')).toBeTruthy();

  act(() => jest.advanceTimersByTime(10 * 60_000));
  expect(screen.getByText('9m ago')).toBeTruthy();
});
