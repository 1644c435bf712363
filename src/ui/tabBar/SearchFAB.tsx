import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { acceptPress } from '@/ui/controls/doubleTap';
import { Icon } from '@/ui/Icon';

import type { NavTokens } from './navTokens';

type Props = { onPress: () => void; nav: NavTokens; accessibilityLabel: string };

/** The round search button beside the tab bar. */
export const SearchFAB = memo(function SearchFAB({ onPress, nav, accessibilityLabel }: Props) {
  const pressed = useSharedValue(0);
  const shrink = useAnimatedStyle(() => ({
    transform: [{ scale: 1 - 0.06 * Math.min(1, Math.max(0, pressed.get())) }],
  }));
  return (
    <Pressable
      onPress={(event) => acceptPress(event) && onPress()}
      onPressIn={() => pressed.set(withSpring(1, { damping: 14, stiffness: 300 }))}
      onPressOut={() => pressed.set(withSpring(0, { damping: 20, stiffness: 260, mass: 0.7 }))}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
    >
      <Animated.View
        style={[
          styles.circle,
          { backgroundColor: nav.fabBg, borderColor: nav.accentBorder },
          shrink,
        ]}
      >
        <View style={[StyleSheet.absoluteFill, { backgroundColor: nav.fabOverlay }]} />
        <Icon name="search" size={19} color={nav.accent} />
      </Animated.View>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  circle: {
    width: 46,
    height: 46,
    borderRadius: 23,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    elevation: 10,
  },
});
