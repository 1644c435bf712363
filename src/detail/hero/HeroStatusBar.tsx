import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { type SharedValue, useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { LightStatusBar } from '@/ui/screen/LightStatusBar';

type Props = { scrollY: SharedValue<number>; headHeight: number };

/** Keeps the status bar light while the dark hero is beneath it. */
export function HeroStatusBar({ scrollY, headHeight }: Props) {
  const isFocused = useIsFocused();
  const [isBeneath, setBeneath] = useState(true);
  useAnimatedReaction(
    () => scrollY.get() < headHeight,
    (isNow, before) => {
      if (isNow !== before) scheduleOnRN(setBeneath, isNow);
    },
  );
  return isFocused && isBeneath && <LightStatusBar />;
}
