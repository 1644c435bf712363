import type { RefreshControlProps } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PullToRefresh } from '@/platform/PullToRefresh';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Pull to refresh in the app's colours. */
export function AppRefreshControl({ tintColor, ...others }: RefreshControlProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const tint = tintColor ?? colors.primary;
  return (
    <PullToRefresh
      title={t('common.loading')}
      tintColor={tint}
      colors={[tint]}
      progressBackgroundColor={colors.card}
      {...others}
    />
  );
}
