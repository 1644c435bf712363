import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import {
  createNavigationContainerRef,
  NavigationContainer,
  type ParamListBase,
} from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { ensureI18nSync } from '@/i18n/i18n';

import { PremiumTabBar } from './PremiumTabBar';
import { TabBarScrollProvider } from './TabBarScrollProvider';
import { useTabBarScroll } from './useTabBarScroll';

const scrollTo = jest.fn();
const Tabs = createBottomTabNavigator<ParamListBase>();
const Stack = createNativeStackNavigator<ParamListBase>();
const navigation = createNavigationContainerRef<ParamListBase>();

function HomeScreen() {
  useTabBarScroll('Home').ref({ scrollTo });
  return null;
}

const Empty = () => null;
const stack = (root: string, Screen = Empty) =>
  function TabStack() {
    return (
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name={root} component={Screen} />
        <Stack.Screen name="ShowDetail" component={Empty} />
        <Stack.Screen name="AvatarCatalogPicker" component={Empty} />
      </Stack.Navigator>
    );
  };
const HomeStack = stack('HomeMain', HomeScreen);
const MoviesStack = stack('MoviesHome');
const ExploreStack = stack('ExploreHome');

const go = (tab: string, screenName: string) =>
  act(() => navigation.navigate(tab, { screen: screenName }));
const press = (label: string) => {
  fireEvent.press(screen.getByLabelText(label));
  act(() => jest.runOnlyPendingTimers());
};
/** The open tab with the screens on its stack. */
const open = () => {
  const state = navigation.getRootState();
  const tab = state?.routes[state.index];
  return [tab?.name, ...(tab?.state?.routes ?? []).map((route) => route.name)].join(' ');
};

beforeEach(async () => {
  jest.useFakeTimers();
  scrollTo.mockClear();
  await ensureI18nSync().changeLanguage('en');
  render(
    <NavigationContainer ref={navigation}>
      <TabBarScrollProvider>
        <Tabs.Navigator
          tabBar={(props) => <PremiumTabBar {...props} />}
          screenOptions={{ headerShown: false }}
        >
          <Tabs.Screen name="Home" component={HomeStack} />
          <Tabs.Screen name="Movies" component={MoviesStack} />
          <Tabs.Screen name="Explore" component={ExploreStack} />
        </Tabs.Navigator>
      </TabBarScrollProvider>
    </NavigationContainer>,
  );
});

test('pressing the open tab closes what is open in it, then scrolls to the top', () => {
  go('Home', 'ShowDetail');
  press('Home');
  expect(open()).toBe('Home HomeMain');
  expect(scrollTo).not.toHaveBeenCalled();
  press('Home');
  expect(scrollTo).toHaveBeenCalledWith({ y: 0, animated: true });
});

test('a tab in which a link opened a lone screen goes to its own first screen', () => {
  go('Movies', 'ShowDetail');
  press('Home');
  press('Movies');
  expect(open()).toBe('Movies MoviesHome');
  go('Explore', 'ShowDetail');
  press('Search');
  expect(open()).toBe('Explore ExploreHome');
});

test('the avatar catalogue hides the bar while it is open', () => {
  go('Movies', 'AvatarCatalogPicker');
  expect(screen.queryByLabelText('Search')).toBeNull();
  act(() => navigation.goBack());
  expect(screen.getByLabelText('Search')).toBeTruthy();
});
