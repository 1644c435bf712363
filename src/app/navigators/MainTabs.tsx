import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import type { ParamListBase } from '@react-navigation/native';

import { PremiumTabBar } from '@/ui/tabBar/PremiumTabBar';
import { TabBarScrollProvider } from '@/ui/tabBar/TabBarScrollProvider';
import { useTheme } from '@/ui/ThemeProvider';

import {
  ExploreStackScreen,
  HomeStackScreen,
  LibraryStackScreen,
  MoviesStackScreen,
  ProfileStackScreen,
  TogetherStackScreen,
} from './tabStacks';
import { useTogetherTab } from './useTogetherTab';

const Tabs = createBottomTabNavigator<ParamListBase>();
const popped = { popToTopOnBlur: true };

/** The bottom tabs. Explore alone keeps its screens when one leaves it. */
export function MainTabs() {
  const { colors } = useTheme();
  const showTogether = useTogetherTab();
  return (
    <TabBarScrollProvider>
      <Tabs.Navigator
        tabBar={(props) => <PremiumTabBar {...props} />}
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
        {showTogether && (
          <Tabs.Screen name="Together" component={TogetherStackScreen} options={popped} />
        )}
        <Tabs.Screen name="Explore" component={ExploreStackScreen} />
        <Tabs.Screen name="Profile" component={ProfileStackScreen} options={popped} />
      </Tabs.Navigator>
    </TabBarScrollProvider>
  );
}
