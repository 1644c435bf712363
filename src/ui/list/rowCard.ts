import type { ThemePalette } from '@/ui/theme/theme';

/** The card of a list row with a poster, shared by rows and their skeletons. */
export const rowCard = (colors: ThemePalette) =>
  ({
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 10,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.card,
  }) as const;
