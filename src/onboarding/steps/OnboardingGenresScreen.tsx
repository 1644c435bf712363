import { useTranslation } from '@/i18n/useTranslation';
import { OnboardingFooter } from '@/onboarding/frame/OnboardingFooter';
import { StepPage, StepTitle } from '@/onboarding/frame/StepPage';
import { OnboardingSelectCard, TileGrid } from '@/onboarding/frame/tiles';
import { useOnboarding } from '@/onboarding/OnboardingProvider';
import { useOnboardingNavigation } from '@/onboarding/routes';
import { GENRES, localizedGenreLabel, MIN_GENRES } from '@/taste/vocabulary';
import { Icon } from '@/ui/Icon';
import { useShortLines } from '@/ui/largeText';

import { onboardingContinueLabel } from './onboardingLabels';

export function OnboardingGenresScreen() {
  const { t } = useTranslation();
  const navigation = useOnboardingNavigation();
  const { genres, toggleGenre } = useOnboarding();
  const next = () => navigation.navigate('OnboardingStreaming');
  return (
    <StepPage
      step={2}
      footer={
        <OnboardingFooter
          continueLabel={onboardingContinueLabel(t, genres.length)}
          continueDisabled={genres.length < MIN_GENRES}
          onContinue={next}
          onSkip={next}
        />
      }
    >
      <StepTitle
        before={t('onboarding.genres.titleBefore')}
        highlight={t('onboarding.genres.titleHighlight')}
        subtitle={t('onboarding.genres.subtitle', { min: MIN_GENRES })}
      />
      <TileGrid columns={useShortLines() ? 3 : 4}>
        {GENRES.map(({ id, icon }) => (
          <OnboardingSelectCard
            key={id}
            aspectRatio={0.82}
            label={localizedGenreLabel(t, id)}
            selected={genres.includes(id)}
            onPress={() => toggleGenre(id)}
          >
            <Icon name={icon} size={26} />
          </OnboardingSelectCard>
        ))}
      </TileGrid>
    </StepPage>
  );
}
