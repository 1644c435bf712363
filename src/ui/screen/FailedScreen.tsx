import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';

import { useAppReady } from '@/core/appReady';
import { useTranslation } from '@/i18n/useTranslation';
import type { IconName } from '@/ui/iconName';
import { ErrorState } from '@/ui/states/ErrorState';

import { Screen } from './Screen';
import { ScreenHeader } from './ScreenHeader';

/** Whether another screen lies beneath this one in its stack. False outside a navigator. */
function useIsPushed(): boolean {
  const first = useContext(NavigationContext)?.getState().routes[0];
  return first?.key !== useContext(NavigationRouteContext)?.key;
}

type Props = { message?: string; icon?: IconName; onRetry: () => void };

/** Stands in for a screen that could not be loaded or rendered. */
export function FailedScreen({ message, icon = 'alert-circle-outline', onRetry }: Props) {
  const { t } = useTranslation();
  const { markHomeReady } = useAppReady();
  // Home can no longer hide the launch overlay itself.
  useEffect(markHomeReady, [markHomeReady]);
  return (
    <Screen>
      <ScreenHeader title={t('common.error')} large={!useIsPushed()} />
      <ErrorState icon={icon} message={message ?? t('common.screenFailed')} onRetry={onRetry} />
    </Screen>
  );
}
