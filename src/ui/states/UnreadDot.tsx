import { View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Marks a row that the user has not seen yet. */
export function UnreadDot({ size = 8 }: { size?: number }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View
      role="img"
      aria-label={t('notifications.unread')}
      style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: colors.primary }}
    />
  );
}
