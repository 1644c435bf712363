import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { FrameImage } from '@/ui/FrameImage';
import { DURATION } from '@/ui/motion';
import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = {
  row: Pick<LibraryTvRow, 'id' | 'poster_path'>;
  /** Width and height, or a width and an aspect ratio. */
  style: StyleProp<ViewStyle>;
  /** Shown on the tile of a row without a poster. */
  placeholder?: ReactNode;
};

/** A row's poster, or a plain tile of the same size. */
export function RowPoster({ row, style, placeholder }: Props) {
  const styles = useStyles(getStyles);
  const source = posterUrl(row.poster_path);
  return (
    <View style={[styles.tile, style]}>
      {source ? (
        <FrameImage source={source} recyclingKey={row.id} transition={DURATION.cut} />
      ) : (
        placeholder
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    tile: {
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: 10,
      backgroundColor: colors.cardAlt,
    },
  });
