import type { ViewStyle } from 'react-native';

import type { ThemePalette } from '@/ui/theme/theme';

/** The surface of every block of the edit form. */
export const editCard = (colors: ThemePalette): ViewStyle => ({
  borderWidth: 1,
  borderColor: colors.border,
  borderRadius: 22,
  backgroundColor: colors.card,
});
