import type { BottomTabNavigationOptions } from '@react-navigation/bottom-tabs';

import { EASING, SCENE } from '@/ui/motion/motion';

// No screen uses these.

/** How long a tab takes to replace the one before. */
export const tabTransitionSpec: BottomTabNavigationOptions['transitionSpec'] = {
  animation: 'timing',
  config: { duration: SCENE.duration, easing: EASING.standard },
};

/** An unfocused tab is transparent, slightly smaller and slightly lower. */
export const tabSceneStyleInterpolator: BottomTabNavigationOptions['sceneStyleInterpolator'] = ({
  current,
}) => {
  const through = (off: number, focused: number) =>
    current.progress.interpolate({ inputRange: [-1, 0, 1], outputRange: [off, focused, off] });
  return {
    sceneStyle: {
      opacity: through(0, 1),
      transform: [
        { scale: through(SCENE.exitScale, 1) },
        { translateY: through(SCENE.enterRise, 0) },
      ],
    },
  };
};
