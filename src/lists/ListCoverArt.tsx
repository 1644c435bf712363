import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { posterUrl, type TmdbImageSize } from '@/catalog/images';
import { Icon } from '@/ui/Icon';
import { FrameImage } from '@/ui/pictures/FrameImage';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

/** By the number of posters: the columns of the mosaic, each with its posters from the top. */
const LAYOUTS = [
  [],
  [[0]],
  [[0], [1]],
  [[0], [1, 2]],
  [
    [0, 2],
    [1, 3],
  ],
];

type Props = {
  posterPaths?: readonly (string | null)[];
  imageSize?: TmdbImageSize;
  style?: StyleProp<ViewStyle>;
};

/** A mosaic of up to four posters that fills its box. */
export function ListCoverArt({ posterPaths = [], imageSize = 'w342', style }: Props) {
  const styles = useStyles(getStyles);
  const paths = posterPaths.filter(Boolean).slice(0, 4);
  return (
    <View style={[styles.box, style]}>
      {paths.length === 0 && (
        <View style={[styles.cell, styles.placeholder]}>
          <Icon name="albums-outline" size={22} color="gray" />
        </View>
      )}
      {LAYOUTS[paths.length]?.map((column) => (
        <View key={column[0]} style={styles.column}>
          {column.map((index) => (
            <View key={index} style={[styles.cell, paths.length > 1 && styles.gap]}>
              <FrameImage source={posterUrl(paths[index], imageSize)} />
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    box: {
      width: '100%',
      height: '100%',
      flexDirection: 'row',
      overflow: 'hidden',
      backgroundColor: colors.bg,
    },
    column: { flex: 1 },
    cell: { flex: 1, backgroundColor: colors.cardAlt },
    gap: { borderWidth: 1.5, borderColor: colors.bg },
    placeholder: { alignItems: 'center', justifyContent: 'center' },
  });
