import type { RefreshControlProps } from 'react-native';

import { PullToRefresh } from '@/platform/PullToRefresh';

import { useTheme } from './ThemeProvider';

/** Pull to refresh in the app's colours. */
export function AppRefreshControl({ tintColor, ...others }: RefreshControlProps) {
  const { colors } = useTheme();
  const tint = tintColor ?? colors.primary;
  return (
    <PullToRefresh
      tintColor={tint}
      colors={[tint]}
      progressBackgroundColor={colors.card}
      {...others}
    />
  );
}
