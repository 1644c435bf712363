import { StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { getWatchProviders } from '@/catalog/tmdbLists';
import { useLoad } from '@/core/loading/useLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { NoteBox } from '@/onboarding/frame/cards';
import { OnboardingFooter } from '@/onboarding/frame/OnboardingFooter';
import { StepPage, StepTitle } from '@/onboarding/frame/StepPage';
import { OnboardingSelectCard, TileGrid } from '@/onboarding/frame/tiles';
import { useOnboarding } from '@/onboarding/OnboardingProvider';
import { useOnboardingNavigation } from '@/onboarding/routes';
import {
  localizedProviderLabel,
  STREAMING_PROVIDERS,
  type StreamingProviderOption,
} from '@/taste/vocabulary';
import { useShortLines } from '@/ui/largeText';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';

import { onboardingContinueLabel } from './onboardingLabels';

export function OnboardingStreamingScreen() {
  const { t } = useTranslation();
  const navigation = useOnboardingNavigation();
  const { providers, toggleProvider } = useOnboarding();
  const logos = useLoad(() => getWatchProviders('US')).data;
  const next = () => navigation.navigate('OnboardingFavorites');
  return (
    <StepPage
      step={3}
      footer={
        <OnboardingFooter
          continueLabel={onboardingContinueLabel(t, providers.length)}
          onContinue={next}
          onSkip={next}
        />
      }
    >
      <StepTitle
        before={t('onboarding.streaming.titleBefore')}
        highlight={t('onboarding.streaming.titleHighlight')}
        subtitle={t('onboarding.streaming.subtitle')}
      />
      <TileGrid columns={useShortLines() ? 3 : 4}>
        {STREAMING_PROVIDERS.map((option) => (
          <OnboardingSelectCard
            key={option.id}
            aspectRatio={0.95}
            label={localizedProviderLabel(t, option.id)}
            selected={providers.includes(option.id)}
            onPress={() => toggleProvider(option.id)}
          >
            <Logo {...option} path={logos?.get(option.tmdbProviderId)?.logo_path} />
          </OnboardingSelectCard>
        ))}
      </TileGrid>
      <NoteBox text={t('onboarding.streaming.settingsNote')} />
    </StepPage>
  );
}

function Logo({ mark, color, path }: StreamingProviderOption & { path?: string | null }) {
  const text = (
    <Text
      size={mark.length > 2 ? 15 : 20}
      weight="900"
      // White would vanish on the light theme's cards.
      color={color === '#FFFFFF' ? 'ink' : color}
      numberOfLines={1}
      latin
      style={styles.mark}
    >
      {mark}
    </Text>
  );
  if (!path) return text;
  return <Poster uri={posterUrl(path, 'w92')} width={44} height={44} fallback={text} />;
}

const styles = StyleSheet.create({ mark: { letterSpacing: 0.5 } });
