/*
 * Turns a table of route names and transitions into a native stack component. The names select
 * components from `SCREENS`, and the transitions select options from `TRANSITIONS`, which override
 * the options common to all screens.
 */
import type { ParamListBase } from '@react-navigation/native';
import {
  createNativeStackNavigator,
  type NativeStackNavigationOptions,
} from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

import type { RouteName, Transition } from '@/core/routes';
import { screenLayout } from '@/ui/screen/screenLayout';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { SCREENS } from './screens';

/**
 * The overlay has to reset the content background to transparent: the common options paint it in
 * the theme's colour, which would cover the screen beneath the modal.
 */
const TRANSITIONS: Record<Transition, NativeStackNavigationOptions> = {
  default: {},
  slide: { animation: 'slide_from_right' },
  overlay: {
    presentation: 'transparentModal',
    animation: 'fade',
    contentStyle: { backgroundColor: 'transparent' },
  },
};

/** What every stack has in common; follows the theme. */
function useStackScreenOptions(): NativeStackNavigationOptions {
  const { colors } = useTheme();
  return {
    headerShown: false,
    contentStyle: { backgroundColor: colors.bg },
    freezeOnBlur: true,
  };
}

/** A native stack over a table of routes. `Main`, where given, comes before them all. */
export function createStack(routes: Partial<Record<RouteName, Transition>>, Main?: ComponentType) {
  const Stack = createNativeStackNavigator<ParamListBase>();
  // Table order is kept. React Navigation opens a stack on its first screen, so the first route is
  // the start unless `Main` is given.
  const entries = Object.entries(routes) as [RouteName, Transition][];
  return function StackScreen() {
    return (
      <Stack.Navigator screenOptions={useStackScreenOptions()} screenLayout={screenLayout}>
        {Main && <Stack.Screen name="Main" component={Main} />}
        {entries.map(([name, transition]) => (
          <Stack.Screen
            key={name}
            name={name}
            component={SCREENS[name]}
            options={TRANSITIONS[transition]}
          />
        ))}
      </Stack.Navigator>
    );
  };
}
