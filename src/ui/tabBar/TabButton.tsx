import { memo } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { HitSlopArea } from '@/platform/HitSlopArea';
import { ariaState } from '@/ui/controls/ariaState';
import { acceptPress } from '@/ui/controls/doubleTap';
import { Icon } from '@/ui/Icon';

import type { NavTokens } from './navTokens';
import { TAB_BAR_HEIGHT, TAB_ICONS } from './tabs';

type Props = {
  route: { name: string };
  focused: boolean;
  onPress: () => void;
  nav: NavTokens;
  accessibilityLabel: string;
};

export const TabButton = memo(function TabButton({
  route,
  focused,
  onPress,
  nav,
  accessibilityLabel,
}: Props) {
  return (
    <Pressable
      onPress={(event) => acceptPress(event) && onPress()}
      hitSlop={10}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      {...ariaState({ selected: focused })}
      style={styles.button}
    >
      <HitSlopArea hitSlop={10} />
      <Icon
        name={TAB_ICONS[route.name] ?? 'home-outline'}
        size={20}
        color={focused ? nav.accent : nav.inactive}
      />
    </Pressable>
  );
});

const styles = StyleSheet.create({
  button: {
    width: 40,
    height: TAB_BAR_HEIGHT,
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
