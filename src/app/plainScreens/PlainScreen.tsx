import { useNavigation, useRoute } from '@react-navigation/native';
import type { PropsWithChildren } from 'react';

import { ScrollPage } from '@/ui/List';
import { Screen } from '@/ui/Screen';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { spacing } from '@/ui/theme';

/** Stands in for a screen that is still to come: its route's name and a way back. */
export function PlainScreen({ children }: PropsWithChildren) {
  const navigation = useNavigation();
  const route = useRoute();
  const canGoBack = (navigation.getState()?.index ?? 0) > 0;
  return (
    <Screen>
      <ScreenHeader title={route.name} large={!canGoBack} />
      <ScrollPage contentContainerStyle={{ gap: spacing.lg }}>{children}</ScrollPage>
    </Screen>
  );
}
