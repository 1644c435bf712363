/*
 * Checks that `lazyScreen` recovers from a failed download without a press on retry: leaving the
 * tab and coming back is enough.
 */
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { expectWarning } from '@backend/testing/warnings';

import { lazyScreen } from './lazyScreen';

function Home() {
  return null;
}

test('a tab that failed to download is tried again on return', async () => {
  expectWarning('[screens] load failed: Profile');
  // Only the first call rejects; later calls fall back to the function that resolves with the
  // screen.
  const load = jest
    .fn(async () => ({ Profile: () => <Text>profile</Text> }))
    .mockRejectedValueOnce(new Error('Network request failed'));
  const { Navigator, Screen } = createBottomTabNavigator();
  const navigation = createNavigationContainerRef<{ Home: undefined; Profile: undefined }>();
  await render(
    <NavigationContainer ref={navigation}>
      <Navigator>
        <Screen name="Home" component={Home} />
        <Screen name="Profile" component={lazyScreen(load, 'Profile')} />
      </Navigator>
    </NavigationContainer>,
  );
  // Tabs render lazily by default, so this first visit is what starts the load.
  await act(async () => navigation.navigate('Profile'));
  // Exactly one call shows that the failed state waits and does not retry in a loop.
  expect(load).toHaveBeenCalledTimes(1);
  await act(async () => navigation.navigate('Home'));
  // The focus event sets the state back to loading, which calls `load` again.
  await act(async () => navigation.navigate('Profile'));
  await screen.findByText('profile');
});
