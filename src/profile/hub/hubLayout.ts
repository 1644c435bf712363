import type { ViewStyle } from 'react-native';

import { radius, spacing, type ThemePalette } from '@/ui/theme';

export const COVER_HEIGHT = 220;
/** How far the photo reaches up into the cover. */
export const COVER_OVERLAP = 36;

export const hubCard = (colors: ThemePalette): ViewStyle => ({
  gap: spacing.lg,
  padding: spacing.lg,
  borderWidth: 1,
  borderColor: colors.border,
  borderRadius: radius.lg,
  backgroundColor: colors.card,
});
