import { StatusBar } from 'expo-status-bar';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAppReady } from '@/core/appReady';
import { navigationRef } from '@/core/navigation';
import { QuickFeedbackProvider } from '@/feedback/quick/QuickFeedbackProvider';
import { BadgeEvaluationGate } from '@/gamification/badges/BadgeEvaluationGate';
import { XpFeedbackGate } from '@/gamification/xp/XpFeedbackGate';
import { AddToListProvider } from '@/lists/addToList/AddToListProvider';
import { initNotifications } from '@/notifications/notifications';
import { setWindowBackground } from '@/platform/windowBackground';
import { ErrorBoundary } from '@/ui/screen/ErrorBoundary';
import { darkColors } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { LaunchScreen } from './launch/LaunchScreen';
import { Navigation } from './Navigation';
import { AuthNavigator } from './navigators/AuthNavigator';
import { lazyScreen } from './navigators/lazyScreen';
import { RootNavigator } from './navigators/RootNavigator';
import { UpdateGate } from './update/UpdateGate';
import { useAppState } from './useAppState';
import { useOnboardingStatus } from './useOnboardingStatus';
import { useSession } from './useSession';
import { useTogetherAccess } from './useTogetherAccess';
import { useWidgetLinks } from './useWidgetLinks';

const OnboardingNavigator = lazyScreen<'OnboardingNavigator', { onDone: () => void }>(
  () => import('./navigators/chunks/imports'),
  'OnboardingNavigator',
);

/** Renders sign-in, onboarding or the app, under the launch overlay until that is decided. */
export function AppInner() {
  const { mode, colors } = useTheme();
  const { homeReady } = useAppReady();
  const [overlayHidden, setOverlayHidden] = useState(false);

  const session = useSession();
  const signedOut = session === null;
  // The launch overlay and the sign-in screens are dark in both themes.
  const isDark = mode === 'dark' || signedOut || !overlayHidden;
  const background = isDark ? darkColors.bg : colors.bg;
  useEffect(() => setWindowBackground(background, isDark), [background, isDark]);
  useWidgetLinks(session);
  useTogetherAccess(session?.user.email);
  useAppState();
  const userId = session?.user.id;
  const [onboarded, finishOnboarding] = useOnboardingStatus(userId);
  useEffect(() => {
    if (session && onboarded) void initNotifications(navigationRef);
  }, [session, onboarded]);

  const known = signedOut || (session !== undefined && onboarded !== undefined);
  const mayHideOverlay = known && (signedOut || !onboarded || homeReady);

  return (
    <AddToListProvider>
      <QuickFeedbackProvider>
        <View style={[styles.fill, { backgroundColor: colors.bg }]}>
          <StatusBar style={isDark ? 'light' : 'dark'} />
          {known && (
            <BadgeEvaluationGate userId={userId}>
              <XpFeedbackGate userId={userId}>
                <Navigation>
                  {signedOut ? (
                    <AuthNavigator />
                  ) : onboarded ? (
                    <RootNavigator />
                  ) : (
                    <OnboardingNavigator onDone={finishOnboarding} />
                  )}
                </Navigation>
              </XpFeedbackGate>
            </BadgeEvaluationGate>
          )}
          {!overlayHidden && (
            <LaunchScreen visible={!mayHideOverlay} onHidden={() => setOverlayHidden(true)} />
          )}
          <ErrorBoundary tag="[appUpdate] failed to render:">
            <UpdateGate />
          </ErrorBoundary>
        </View>
      </QuickFeedbackProvider>
    </AddToListProvider>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
