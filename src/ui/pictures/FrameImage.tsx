import { Image, type ImageProps } from 'expo-image';
import { StyleSheet } from 'react-native';

import { DURATION } from '@/ui/motion/motion';

/** A picture from the network that fades in and fills the frame around it. */
export function FrameImage(props: ImageProps) {
  return (
    <Image
      // Decorative unless the caller names it; the browser needs the empty `alt`.
      accessibilityLabel={props.alt ?? ''}
      cachePolicy="memory-disk"
      transition={DURATION.base}
      contentFit="cover"
      style={StyleSheet.absoluteFill}
      {...props}
    />
  );
}
