import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import {
  CommonActions,
  getFocusedRouteNameFromRoute,
  type NavigationAction,
  StackActions,
} from '@react-navigation/native';

import { ROOT_SCREENS } from './tabs';

type TabState = BottomTabBarProps['state'];
export type TabRoute = TabState['routes'][number];

/** The screen that a tab shows, or will show once its stack exists. */
export function shownScreen(route: TabRoute): string | undefined {
  return getFocusedRouteNameFromRoute(route) ?? ROOT_SCREENS[route.name];
}

/** The action that returns a tab's stack to its first screen; null when it is already there. */
export function backToFirstScreen(tabs: TabState, route: TabRoute): NavigationAction | null {
  const { key, name, state } = route;
  if (state?.key && state.routes.length > 1) {
    return { ...StackActions.popToTop(), target: state.key };
  }
  const root = ROOT_SCREENS[name];
  if (!root || shownScreen(route) === root) return null;
  // A link opened a lone screen here. Replace it: with the first screen pushed on top, the next
  // press would pop back to it.
  const reset = { key, name, state: { routes: [{ name: root }] } };
  const routes = tabs.routes.map((other) => (other.key === key ? reset : other));
  return CommonActions.reset({ ...tabs, routes });
}
