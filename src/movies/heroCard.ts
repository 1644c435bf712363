import { radius, spacing, type ThemePalette } from '@/ui/theme';

/** The card with a segment's key figures, at the top of its list. */
export const heroCard = (colors: ThemePalette) =>
  ({
    gap: spacing.md,
    padding: spacing.lg,
    borderRadius: radius.lg,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.card,
  }) as const;
