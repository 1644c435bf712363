import { Image, type ImageProps } from 'expo-image';
import { useLayoutEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { useStableHandler } from '@/core/hooks/useStableHandler';
import { DURATION } from '@/ui/motion/motion';

import { isKnownPicture } from './pictureHosts';

/** Of a side, in pixels. A cropped phone photo has 6,120; a browser hangs for seconds at 20,000. */
const MAX_SIDE = 6200;

type Props = Omit<ImageProps, 'source'> & {
  /** An address, or a file of the app. */
  source: string | number | null | undefined;
  /** For addresses that no member can write. */
  anyHost?: boolean;
};

/**
 * A picture that fades in and fills the frame around it. Members choose many of the addresses, and another
 * host would learn who looks at them, and when: such a picture fails to load.
 */
export function FrameImage({ source, anyHost = false, onLoad, onError, ...props }: Props) {
  const [hugeSource, setHugeSource] = useState<Props['source']>();
  const isRefused =
    typeof source === 'string' &&
    !!source &&
    (source === hugeSource || !(anyHost || isKnownPicture(source)));

  const fail = useStableHandler(() => onError?.({ error: 'This picture is not shown.' }));
  useLayoutEffect(() => {
    if (isRefused) fail();
  }, [isRefused, source, fail]);

  if (isRefused) return null;
  return (
    <Image
      source={source}
      // Decorative unless the caller names it; the browser needs the empty `alt`.
      accessibilityLabel={props.alt ?? ''}
      cachePolicy="memory-disk"
      transition={DURATION.base}
      contentFit="cover"
      style={StyleSheet.absoluteFill}
      onLoad={(event) => {
        if (Math.max(event.source.width, event.source.height) > MAX_SIDE) setHugeSource(source);
        else onLoad?.(event);
      }}
      onError={onError}
      {...props}
    />
  );
}
