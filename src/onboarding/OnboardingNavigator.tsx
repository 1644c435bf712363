import { createNativeStackNavigator } from '@react-navigation/native-stack';

import { DURATION } from '@/ui/motion/motion';
import { screenLayout } from '@/ui/screen/screenLayout';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { OnboardingImportDoneScreen } from './import/OnboardingImportDoneScreen';
import { OnboardingImportExplainScreen } from './import/OnboardingImportExplainScreen';
import { OnboardingImportProgressScreen } from './import/OnboardingImportProgressScreen';
import { OnboardingImportSourceScreen } from './import/OnboardingImportSourceScreen';
import { OnboardingProvider } from './OnboardingProvider';
import { OnboardingWelcomeScreen } from './OnboardingWelcomeScreen';
import type { OnboardingRoutes } from './routes';
import { OnboardingFavoritesScreen } from './steps/OnboardingFavoritesScreen';
import { OnboardingGenresScreen } from './steps/OnboardingGenresScreen';
import { OnboardingNotificationsScreen } from './steps/OnboardingNotificationsScreen';
import { OnboardingPeopleScreen } from './steps/OnboardingPeopleScreen';
import { OnboardingReadyScreen } from './steps/OnboardingReadyScreen';
import { OnboardingStreamingScreen } from './steps/OnboardingStreamingScreen';

const Stack = createNativeStackNavigator<OnboardingRoutes>();

/** The first run of a new member: either five steps of choices, or an import from TV Time. */
export function OnboardingNavigator({ onDone }: { onDone: () => void }) {
  const { colors } = useTheme();
  return (
    <OnboardingProvider onDone={onDone}>
      <Stack.Navigator
        screenOptions={{
          headerShown: false,
          contentStyle: { backgroundColor: colors.bg },
          animation: 'fade',
          animationDuration: DURATION.base,
        }}
        screenLayout={screenLayout}
      >
        <Stack.Screen name="OnboardingWelcome" component={OnboardingWelcomeScreen} />
        <Stack.Screen name="OnboardingGenres" component={OnboardingGenresScreen} />
        <Stack.Screen name="OnboardingStreaming" component={OnboardingStreamingScreen} />
        <Stack.Screen name="OnboardingFavorites" component={OnboardingFavoritesScreen} />
        <Stack.Screen name="OnboardingPeople" component={OnboardingPeopleScreen} />
        <Stack.Screen name="OnboardingNotifications" component={OnboardingNotificationsScreen} />
        <Stack.Screen name="OnboardingReady" component={OnboardingReadyScreen} />
        <Stack.Screen name="OnboardingImportSource" component={OnboardingImportSourceScreen} />
        <Stack.Screen name="OnboardingImportExplain" component={OnboardingImportExplainScreen} />
        <Stack.Screen name="OnboardingImportProgress" component={OnboardingImportProgressScreen} />
        <Stack.Screen name="OnboardingImportDone" component={OnboardingImportDoneScreen} />
      </Stack.Navigator>
    </OnboardingProvider>
  );
}
