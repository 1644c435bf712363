import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';

import { TAB_STACKS, type TabName } from '@/core/routes';
import { PremiumTabBar } from '@/ui/tabBar/PremiumTabBar';
import { TabBarScrollProvider } from '@/ui/tabBar/TabBarScrollProvider';
import { useTheme } from '@/ui/ThemeProvider';

import { createStack } from './stack';
import { useTogetherTab } from './useTogetherTab';

const HomeStackScreen = createStack(TAB_STACKS.Home);
const LibraryStackScreen = createStack(TAB_STACKS.Library);
const MoviesStackScreen = createStack(TAB_STACKS.Movies);
const TogetherStackScreen = createStack(TAB_STACKS.Together);
const ExploreStackScreen = createStack(TAB_STACKS.Explore);
const ProfileStackScreen = createStack(TAB_STACKS.Profile);

const Tabs = createBottomTabNavigator<Record<TabName, undefined>>();
const popped = { popToTopOnBlur: true };

/** The bottom tabs. Only Explore keeps its stack when it loses focus. */
export function MainTabs() {
  const { colors } = useTheme();
  const together = useTogetherTab();
  return (
    <TabBarScrollProvider>
      <Tabs.Navigator
        tabBar={(props) => (
          <PremiumTabBar {...props} hiddenTab={together.isShown ? undefined : 'Together'} />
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
