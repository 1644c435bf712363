/*
 * Builds the signed-in tab bar, where each tab holds its own native stack. The flags from
 * `useTogetherTab` act at two points: `hasAccess` decides whether the Together tab is registered
 * at all, while `isShown` only tells the tab bar whether to hide its button. The tab bar gets the
 * navigation state on each render and is wrapped in the dark theme when the focused stack shows
 * one of the dark screens.
 */
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { getFocusedRouteNameFromRoute, type NavigationState } from '@react-navigation/native';

import { type RouteName, TAB_STACKS, type TabName } from '@/core/routes';
import { PremiumTabBar } from '@/ui/tabBar/PremiumTabBar';
import { TabBarScrollProvider } from '@/ui/tabBar/TabBarScrollProvider';
import { AlwaysDark, useTheme } from '@/ui/theme/ThemeProvider';

import { createStack } from './stack';
import { useTogetherTab } from './useTogetherTab';

/**
 * The stacks are made once, at module level. Made inside `MainTabs`, each render would yield a new
 * component type, and React would remount the tab and lose its stack.
 */
const HomeStackScreen = createStack(TAB_STACKS.Home);
const LibraryStackScreen = createStack(TAB_STACKS.Library);
const MoviesStackScreen = createStack(TAB_STACKS.Movies);
const TogetherStackScreen = createStack(TAB_STACKS.Together);
const ExploreStackScreen = createStack(TAB_STACKS.Explore);
const ProfileStackScreen = createStack(TAB_STACKS.Profile);

const Tabs = createBottomTabNavigator<Record<TabName, undefined>>();
const popped = { popToTopOnBlur: true };

/** Screens that are dark in both themes; a light tab bar would cast a white haze over them. */
const DARK_SCREENS: RouteName[] = ['Import', 'ImdbImport', 'TraktImport'];

function showsDarkScreen({ routes, index }: NavigationState): boolean {
  // Looks one level down, into the focused tab's stack: Profile with Import on top gives 'Import',
  // so true. The name can be undefined before that stack has rendered; it then matches nothing and
  // the result is false.
  const shown = routes[index] && getFocusedRouteNameFromRoute(routes[index]);
  return DARK_SCREENS.some((name) => name === shown);
}

/** The bottom tabs. Only Explore keeps its stack when it loses focus. */
export function MainTabs() {
  const { colors } = useTheme();
  const together = useTogetherTab();
  return (
    <TabBarScrollProvider>
      <Tabs.Navigator
        tabBar={(props) => (
          <AlwaysDark when={showsDarkScreen(props.state)}>
            <PremiumTabBar {...props} hiddenTab={together.isShown ? undefined : 'Together'} />
          </AlwaysDark>
        )}
        screenOptions={{
          headerShown: false,
          lazy: true,
          sceneStyle: { backgroundColor: colors.bg },
        }}
      >
        <Tabs.Screen name="Home" component={HomeStackScreen} options={popped} />
        <Tabs.Screen
          name="Library"
          component={LibraryStackScreen}
          options={{ ...popped, tabBarLabel: 'TV' }}
        />
        <Tabs.Screen name="Movies" component={MoviesStackScreen} options={popped} />
        {together.hasAccess && (
          <Tabs.Screen name="Together" component={TogetherStackScreen} options={popped} />
        )}
        <Tabs.Screen name="Explore" component={ExploreStackScreen} />
        <Tabs.Screen name="Profile" component={ProfileStackScreen} options={popped} />
      </Tabs.Navigator>
    </TabBarScrollProvider>
  );
}
