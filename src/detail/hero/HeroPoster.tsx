import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import { FrameImage } from '@/ui/FrameImage';
import { SCALE, SPRING } from '@/ui/motion';
import { radius } from '@/ui/theme';

/** The poster beside the facts; it settles to its size when the page opens. */
export function HeroPoster({ path }: { path: string | null }) {
  const source = posterUrl(path, 'w342');
  const scale = useSharedValue<number>(SCALE.pressIn);
  useEffect(() => {
    scale.set(withSpring(1, SPRING.card));
  }, [scale]);
  const settling = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));

  return (
    <Animated.View style={[styles.poster, settling]}>
      {source ? (
        <FrameImage source={source} />
      ) : (
        <Ionicons name="film-outline" size={30} color="#FFFFFF" />
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  poster: {
    alignSelf: 'flex-start',
    width: 116,
    aspectRatio: 2 / 3,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.md,
    backgroundColor: '#5B4B8A',
  },
});
