import { fireEvent, render, screen } from '@testing-library/react-native';
import { I18nManager, ScrollView, Text } from 'react-native';

import { HomeRail } from './HomeRail';

test('the far cards of a Persian rail wait for the member to scroll', () => {
  jest.replaceProperty(I18nManager, 'isRTL', true);
  const items = Array.from({ length: 20 }, (_, index) => `Title ${index}`);
  render(
    <HomeRail items={items} keyOf={(item) => item} renderCard={(item) => <Text>{item}</Text>} />,
  );
  const scrollTo = (x: number) =>
    fireEvent.scroll(screen.UNSAFE_getByType(ScrollView), {
      nativeEvent: {
        contentOffset: { x, y: 0 },
        contentSize: { width: 1500, height: 200 },
        layoutMeasurement: { width: 400, height: 200 },
      },
    });
  // Android lays the rail out from the right edge, and reports that as a scroll.
  scrollTo(1100);
  expect(screen.queryByText('Title 19')).toBeNull();
  scrollTo(1000);
  screen.getByText('Title 19');
});
