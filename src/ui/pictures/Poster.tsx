import { type ComponentProps, type ReactNode, useState } from 'react';
import {
  type DimensionValue,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';

import { Icon } from '@/ui/Icon';
import { radius as radii } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { FrameImage } from './FrameImage';

type Props = Pick<
  ComponentProps<typeof FrameImage>,
  'transition' | 'recyclingKey' | 'contentFit' | 'priority' | 'anyHost'
> & {
  uri: string | null | undefined;
  width?: DimensionValue;
  /** Without it the height follows from `aspectRatio`. */
  height?: number;
  aspectRatio?: number;
  radius?: number;
  /** Shown without a picture, or when it fails to load; a film glyph by default. */
  fallback?: ReactNode;
  /** For screen readers, where no text nearby says what the picture shows. */
  label?: string;
  style?: StyleProp<ViewStyle>;
  /** Rendered over the picture, such as a badge. */
  children?: ReactNode;
};

/** A poster, still or logo on a rounded tile. */
export function Poster({
  uri,
  width = '100%',
  height,
  aspectRatio = POSTER_RATIO,
  radius = radii.sm,
  fallback = DEFAULT_FALLBACK,
  label,
  style,
  children,
  ...image
}: Props) {
  const { colors } = useTheme();
  const [failedUri, setFailedUri] = useState<string>();
  return (
    <View
      {...(label && { accessible: true, role: 'img', 'aria-label': label })}
      style={[
        styles.tile,
        { width, borderRadius: radius, backgroundColor: colors.cardAlt },
        height === undefined ? { aspectRatio } : { height },
        style,
      ]}
    >
      {uri && uri !== failedUri ? (
        <FrameImage source={uri} onError={() => setFailedUri(uri)} {...image} />
      ) : (
        fallback
      )}
      {children}
    </View>
  );
}

const POSTER_RATIO = 2 / 3;
const DEFAULT_FALLBACK = <Icon name="film-outline" size={22} color="gray" />;

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
