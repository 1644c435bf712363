import { StyleSheet } from 'react-native';

import { spacing, type ThemePalette } from '@/ui/theme/theme';

/** What the report and the wizard share. */
export const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { gap: spacing.md, paddingTop: spacing.sm },
    block: { gap: 10, borderRadius: 16 },
    highlighted: { borderColor: colors.primary },
    heading: { marginBottom: 0 },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    fill: { flex: 1 },
    taskRow: { backgroundColor: colors.cardAlt, paddingVertical: spacing.sm },
    taskLabel: { fontSize: 13.5, fontWeight: '700' },
  });
