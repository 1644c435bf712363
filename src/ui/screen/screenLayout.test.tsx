import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { translate } from '@/i18n/i18n';
import { Text } from '@/ui/Text';
import { expectWarning } from '@backend/testing/warnings';

import { screenLayout } from './screenLayout';

const Stack = createNativeStackNavigator();
const METRICS = {
  frame: { x: 0, y: 0, width: 412, height: 915 },
  insets: { top: 24, left: 0, right: 0, bottom: 0 },
};

test('a screen that fails to render leaves the others alone and can be retried or left', async () => {
  expectWarning(
    '[screens] AdvancedStats failed to render: No such season',
    'Error: No such season',
  );
  let isBroken = true;
  function Broken() {
    if (isBroken) throw new Error('No such season');
    return <Text>Seasons</Text>;
  }
  const navigation = createNavigationContainerRef();
  render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <NavigationContainer ref={navigation}>
        <Stack.Navigator screenLayout={screenLayout}>
          <Stack.Screen name="Badges">{() => <Text>Library</Text>}</Stack.Screen>
          <Stack.Screen name="AdvancedStats" component={Broken} />
        </Stack.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  await act(async () => navigation.navigate('AdvancedStats'));

  isBroken = false;
  fireEvent.press(screen.getByRole('button', { name: translate('common.retry') }));
  expect(screen.getByText('Seasons')).toBeOnTheScreen();

  await act(async () => navigation.goBack());
  isBroken = true;
  await act(async () => navigation.navigate('AdvancedStats'));
  await act(async () =>
    fireEvent.press(screen.getByRole('button', { name: translate('common.back') })),
  );
  expect(screen.getByText('Library')).toBeOnTheScreen();
  expect(screen.queryByRole('alert')).toBeNull();
});
