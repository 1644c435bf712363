import { StyleSheet } from 'react-native';

import { spacing, type ThemePalette, radius } from '@/ui/theme/theme';

/** The arrangements that the group screens share. */
export const layout = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  tightRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  stack: { gap: spacing.md },
  tightStack: { gap: spacing.sm },
  sections: { gap: spacing.xl },
  fill: { flex: 1 },
  /** The lines of text beside a picture. */
  texts: { flex: 1, gap: 3 },
  /** Lets a rail run to the edges of a padded page. */
  bleed: { marginHorizontal: -spacing.lg },
  sheetBody: {
    gap: spacing.md,
    paddingHorizontal: spacing.lg + spacing.xs,
    paddingVertical: spacing.xs,
  },
});

export const getSurfaces = (colors: ThemePalette) =>
  StyleSheet.create({
    /** A card that is itself a control, or a compact one. */
    tile: {
      padding: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    accent: { borderColor: colors.primary },
  });
