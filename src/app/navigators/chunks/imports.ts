// The importers and the first run, which offers them, as one script.
export { ImportScreen } from '@/importers/tvtime/screen/ImportScreen';
export { ImdbImportScreen } from '@/importers/imdb/ImdbImportScreen';
export { TraktImportScreen } from '@/importers/trakt/TraktImportScreen';
export { OnboardingNavigator } from '@/onboarding/OnboardingNavigator';
