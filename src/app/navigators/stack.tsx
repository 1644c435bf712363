import type { ParamListBase } from '@react-navigation/native';
import {
  createNativeStackNavigator,
  type NativeStackNavigationOptions,
} from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

import { useTheme } from '@/ui/ThemeProvider';

export type StackRoute = {
  name: string;
  // A screen types its own route parameters.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  component: ComponentType<any>;
  options?: NativeStackNavigationOptions;
};

export const slide: NativeStackNavigationOptions = { animation: 'slide_from_right' };

/** What every stack has in common; follows the theme. */
export function useStackScreenOptions(): NativeStackNavigationOptions {
  const { colors } = useTheme();
  return {
    headerShown: false,
    contentStyle: { backgroundColor: colors.bg },
    freezeOnBlur: true,
  };
}

/** A native stack over a table of routes; the first one is its home. */
export function createStack(routes: StackRoute[]) {
  const Stack = createNativeStackNavigator<ParamListBase>();
  return function StackScreen() {
    return (
      <Stack.Navigator screenOptions={useStackScreenOptions()}>
        {routes.map((route) => (
          <Stack.Screen key={route.name} {...route} />
        ))}
      </Stack.Navigator>
    );
  };
}
