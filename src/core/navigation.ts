import {
  createNavigationContainerRef,
  type NavigationProp,
  type NavigatorScreenParams,
  type RouteProp,
  StackActions,
  useNavigation,
  useRoute,
} from '@react-navigation/native';

import type { RouteName, TabName, TabRouteName } from './routes';

/** A screen that declares no parameters takes none. */
type ParamsOf<Name> = Name extends keyof RouteParams ? RouteParams[Name] : undefined;

type ParamList<Names extends string> = { [Name in Names]: ParamsOf<Name> };

type TabParamList = {
  [Tab in TabName]: NavigatorScreenParams<ParamList<TabRouteName<Tab> & string>> | undefined;
};

/** A tab and a screen in its stack: the parameters of the route "Main". */
export type TabTarget = NavigatorScreenParams<TabParamList>;

declare global {
  /** Route name to parameters. Each screen that takes some adds its own entry, in its own file. */
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface RouteParams {}

  namespace ReactNavigation {
    interface RootParamList extends ParamList<RouteName | keyof RouteParams>, TabParamList {
      Main: TabTarget | undefined;
    }
  }
}

/**
 * The result of `useNavigation()`, for a function that opens screens. After a request it asks `isFocused`:
 * the user may be on another tab by then.
 */
export type AppNavigation = Pick<
  NavigationProp<ReactNavigation.RootParamList>,
  'navigate' | 'isFocused'
>;

/** The app's one navigation handle, for code outside screens. */
export const navigationRef = createNavigationContainerRef<ReactNavigation.RootParamList>();

/** A navigator acts on a params object only once, so a target that is kept must be copied. */
export function copyTarget(target: TabTarget): TabTarget {
  return { ...target, params: target.params && { ...target.params } } as TabTarget;
}

/** Replaces the caller's own screen. A plain replace would hit one that was opened above it meanwhile. */
export function useReplaceScreen() {
  const navigation = useNavigation();
  return <Name extends keyof RouteParams>(name: Name, params: RouteParams[Name]) =>
    navigation.dispatch({
      ...StackActions.replace(name, params),
      target: navigation.getState()?.key,
    });
}

/** The parameters of the screen that the caller is part of. */
export function useRouteParams<Name extends keyof RouteParams>(_route: Name): RouteParams[Name] {
  return useRoute<RouteProp<Record<string, RouteParams[Name]>>>().params as RouteParams[Name];
}
