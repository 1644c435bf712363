import { fireEvent, render, screen } from '@testing-library/react-native';

import { Text } from '@/ui/Text';

import { List } from './List';

test('a failed page keeps the rows, and is loaded again only by a tap', () => {
  const loadMore = jest.fn();
  const listWith = (loadMoreError: string | null) => (
    <List
      data={['Row']}
      renderItem={({ item }) => <Text>{item}</Text>}
      pages={{ loadMore, loadMoreError }}
    />
  );
  render(listWith(null));
  fireEvent(screen.getByText('Row'), 'endReached');
  expect(loadMore).toHaveBeenCalledTimes(1);

  screen.rerender(listWith('No connection'));
  fireEvent(screen.getByText('Row'), 'endReached');
  expect(loadMore).toHaveBeenCalledTimes(1);
  screen.getByText('No connection');
  fireEvent.press(screen.getByRole('button'));
  expect(loadMore).toHaveBeenCalledTimes(2);
});
