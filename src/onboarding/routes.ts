import { useNavigation } from '@react-navigation/native';
import type {
  NativeStackNavigationProp,
  NativeStackScreenProps,
} from '@react-navigation/native-stack';

import type { PickedFile } from '@/platform/documents';

import type { OnboardingImportSummary } from './import/importSummary';

/** The first run has a stack of its own, which no other screen can open. */
export type OnboardingRoutes = {
  OnboardingWelcome: undefined;
  OnboardingGenres: undefined;
  OnboardingStreaming: undefined;
  OnboardingFavorites: undefined;
  OnboardingPeople: undefined;
  OnboardingNotifications: undefined;
  OnboardingReady: undefined;
  OnboardingImportSource: undefined;
  OnboardingImportExplain: undefined;
  OnboardingImportProgress: PickedFile;
  OnboardingImportDone: { fileName: string; summary: OnboardingImportSummary };
};

export type OnboardingScreenProps<Name extends keyof OnboardingRoutes> = NativeStackScreenProps<
  OnboardingRoutes,
  Name
>;

export function useOnboardingNavigation() {
  return useNavigation<NativeStackNavigationProp<OnboardingRoutes>>();
}
