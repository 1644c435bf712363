import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react-native';

import { useInitialSegment } from './useInitialSegment';

const Stack = createNativeStackNavigator();
const select = jest.fn();

function Library() {
  useInitialSegment(['continue', 'waiting'], select);
  return null;
}

test('a segment that another screen asks for is shown once; an unknown one is ignored', async () => {
  const navigation = createNavigationContainerRef();
  render(
    <NavigationContainer ref={navigation}>
      <Stack.Navigator>
        <Stack.Screen name="WatchlistHome" component={Library} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  for (const initialSegment of ['waiting', 'seasonal', 'waiting']) {
    await act(async () => navigation.navigate('WatchlistHome', { initialSegment }));
    expect(navigation.getCurrentRoute()?.params).toEqual({ initialSegment: undefined });
  }
  expect(select.mock.calls).toEqual([['waiting'], ['waiting']]);
});
