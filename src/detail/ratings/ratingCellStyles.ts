import { StyleSheet } from 'react-native';

import type { ThemePalette } from '@/ui/theme';

/** What the cells of the sources and of the community have in common. */
export const getRatingCellStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    cell: { width: 76, flexShrink: 0, alignItems: 'center', gap: 2 },
    figure: {
      height: 28,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 5,
    },
    value: { fontSize: 15, fontWeight: '900', color: colors.ink },
    label: { fontSize: 10, lineHeight: 13, color: colors.gray },
  });
