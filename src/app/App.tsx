import Ionicons from '@expo/vector-icons/Ionicons';
import * as Font from 'expo-font';
import * as SplashScreen from 'expo-splash-screen';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';

import { AppReadyProvider } from '@/core/appReady';
import { I18nProvider } from '@/i18n/I18nProvider';
import '@/platform/pressKeys';
import { ThemeProvider } from '@/ui/ThemeProvider';

import { AppInner } from './AppInner';

// The launch overlay takes over from the native splash once it is laid out.
SplashScreen.preventAutoHideAsync().catch(() => {});
Font.loadAsync(Ionicons.font).catch(() => {});

/** The root: everything that all screens stand in. */
export function App() {
  return (
    <GestureHandlerRootView style={styles.fill}>
      {/* Motion plays by default; the pieces that honour the system's setting ask for it themselves. */}
      <ReducedMotionConfig mode={ReduceMotion.Never} />
      <I18nProvider>
        <ThemeProvider>
          <AppReadyProvider>
            <AppInner />
          </AppReadyProvider>
        </ThemeProvider>
      </I18nProvider>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
