import type { BottomTabNavigationOptions } from '@react-navigation/bottom-tabs';
import { Easing } from 'react-native';

import { SCENE } from '@/ui/motion';

type Option<Name extends keyof BottomTabNavigationOptions> = NonNullable<
  BottomTabNavigationOptions[Name]
>;

/** How long a change of tabs takes, and its curve. */
export const tabTransitionSpec: Option<'transitionSpec'> = {
  animation: 'timing',
  config: { duration: SCENE.duration, easing: Easing.bezier(0.4, 0, 0.2, 1) },
};

/** Tabs on either side of the open one are invisible, a little smaller and lower. */
export const tabSceneStyleInterpolator: Option<'sceneStyleInterpolator'> = ({ current }) => {
  const between = (aside: number, open: number) =>
    current.progress.interpolate({ inputRange: [-1, 0, 1], outputRange: [aside, open, aside] });
  return {
    sceneStyle: {
      opacity: between(0, 1),
      transform: [
        { scale: between(SCENE.exitScale, 1) },
        { translateY: between(SCENE.enterRise, 0) },
      ],
    },
  };
};
