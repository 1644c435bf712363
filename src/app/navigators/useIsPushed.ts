import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { useContext } from 'react';

/** Whether another screen lies beneath this one in its stack. False outside a navigator. */
export function useIsPushed(): boolean {
  const first = useContext(NavigationContext)?.getState().routes[0];
  return first?.key !== useContext(NavigationRouteContext)?.key;
}
