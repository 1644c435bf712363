import Ionicons from '@expo/vector-icons/Ionicons';
import * as Font from 'expo-font';
import * as SplashScreen from 'expo-splash-screen';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { AppReadyProvider } from '@/core/appReady';
import { I18nProvider } from '@/i18n/I18nProvider';
import { AppRoot } from '@/platform/AppRoot';
import '@/platform/pressKeys';
import { ErrorBoundary } from '@/ui/screen/ErrorBoundary';
import { FailedScreen } from '@/ui/screen/FailedScreen';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';

import { AppInner } from './AppInner';

// The launch overlay takes over from the native splash once it is laid out.
SplashScreen.preventAutoHideAsync().catch(() => {});
Font.loadAsync(Ionicons.font).catch(() => {});

const hideSplash = () => void SplashScreen.hideAsync().catch(() => {});

/** The root component, with the providers that every screen needs. */
export function App() {
  return (
    <AppRoot>
      {/* Motion plays by default; components that honour reduced motion check it themselves. */}
      <ReducedMotionConfig mode={ReduceMotion.Never} />
      <I18nProvider>
        <ThemeProvider>
          <SafeAreaProvider>
            <ErrorBoundary
              tag="[app] failed to render:"
              fallback={(retry) => <FailedScreen onRetry={retry} />}
              onError={hideSplash}
            >
              <AppReadyProvider>
                <AppInner />
              </AppReadyProvider>
            </ErrorBoundary>
          </SafeAreaProvider>
        </ThemeProvider>
      </I18nProvider>
    </AppRoot>
  );
}
