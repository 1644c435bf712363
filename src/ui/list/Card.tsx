import { Children, Fragment, isValidElement } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';

import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = ViewProps & {
  /** The children are rows with their own padding, and a line runs between them. */
  divided?: boolean;
};

/** A bordered surface. */
export function Card({ divided = false, style, children, ...others }: Props) {
  const styles = useStyles(getStyles);
  return (
    <View {...others} style={[styles.card, !divided && styles.padded, style]}>
      {divided
        ? Children.toArray(children).map((row, index) => (
            <Fragment key={isValidElement(row) ? row.key : index}>
              {index > 0 && <View style={styles.divider} />}
              {row}
            </Fragment>
          ))
        : children}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    padded: { padding: spacing.lg },
    divider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
  });
