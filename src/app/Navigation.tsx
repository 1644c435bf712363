import { DarkTheme, DefaultTheme, NavigationContainer, type Theme } from '@react-navigation/native';
import type { PropsWithChildren } from 'react';

import { navigationRef } from '@/core/navigation';
import { recordPageView } from '@/core/pageViews';
import { onNavigationReady } from '@/notifications/notifications';
import { followBackButton } from '@/platform/backButton';
import { isLayoutRightToLeft } from '@/platform/layoutDirection';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** The last route counted. It outlives the container, which unmounts around a sign-in. */
let lastRouteKey: string | undefined;

function countPageView(): void {
  if (!navigationRef.isReady()) return;
  const route = navigationRef.getCurrentRoute();
  const key = route?.key || route?.name;
  if (!key || key === lastRouteKey) return;
  lastRouteKey = key;
  recordPageView();
}

/** The navigation container in the app's colours; it counts every change of screen. */
export function Navigation({ children }: PropsWithChildren) {
  const { mode, colors } = useTheme();
  const base = mode === 'dark' ? DarkTheme : DefaultTheme;
  const theme: Theme = {
    ...base,
    dark: mode === 'dark',
    colors: {
      ...base.colors,
      background: colors.bg,
      card: colors.bg,
      text: colors.ink,
      border: colors.border,
      primary: colors.primary,
    },
  };

  return (
    <NavigationContainer
      ref={navigationRef}
      theme={theme}
      onReady={() => {
        onNavigationReady();
        countPageView();
        followBackButton(navigationRef);
      }}
      onStateChange={countPageView}
      direction={isLayoutRightToLeft() ? 'rtl' : 'ltr'}
      documentTitle={{ formatter: () => 'Vondrel' }}
    >
      {children}
    </NavigationContainer>
  );
}
