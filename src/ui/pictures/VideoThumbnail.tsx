/*
 * Layers a translucent shade with a play mark, an optional duration badge and the caller's
 * children over a `Poster`. `Poster` loads the picture and handles its failure; what lies on top
 * is passed as its children and so stays when there is no picture.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import { radius } from '@/ui/theme/theme';

import { ImageBadge } from './ImageBadge';
import { Poster } from './Poster';

type Props = ComponentProps<typeof Poster> & {
  playSize?: number;
  /** Shown in the bottom corner, such as "2:05". */
  duration?: string | null;
};

/** The picture of a video, 16:9 by default, under a play mark. */
export function VideoThumbnail({ playSize = 44, duration, children, ...poster }: Props) {
  // The caller's props are spread after the defaults and win over them, even when passed as
  // undefined: `fallback={undefined}` brings back the film glyph of `Poster`.
  return (
    <Poster aspectRatio={16 / 9} radius={radius.md} fallback={null} {...poster}>
      <View style={styles.shade}>
        <PlayMark size={playSize} />
      </View>
      {!!duration && <ImageBadge label={duration} corner="bottom-end" inset={7} />}
      {children}
    </Poster>
  );
}

export function PlayMark({ size }: { size: number }) {
  // The glyph scales with the circle: a size of 44 gives 44 × 0.43 = 18.92, rounded to 19.
  return (
    <View style={[styles.play, { width: size, height: size }]}>
      <Icon name="play" size={Math.round(size * 0.43)} color="#FFFFFF" />
    </View>
  );
}

const styles = StyleSheet.create({
  shade: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.22)',
  },
  play: {
    paddingLeft: 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: 'rgba(255,255,255,0.8)',
    borderRadius: radius.pill,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
});
