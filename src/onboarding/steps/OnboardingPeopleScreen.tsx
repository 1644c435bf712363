import { posterUrl } from '@/catalog/images';
import { getPopularPeople } from '@/catalog/tmdbPeople';
import { useLoad } from '@/core/loading/useLoad';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { OnboardingFooter } from '@/onboarding/frame/OnboardingFooter';
import { StepPage, StepTitle } from '@/onboarding/frame/StepPage';
import { OnboardingImageCard, SkeletonGrid, TileGrid } from '@/onboarding/frame/tiles';
import { useOnboarding } from '@/onboarding/OnboardingProvider';
import type { OnboardingPerson } from '@/onboarding/onboardingStatus';
import { useOnboardingNavigation } from '@/onboarding/routes';
import { ErrorState } from '@/ui/states/ErrorState';

import { localizedDepartmentLabel, onboardingContinueLabel } from './onboardingLabels';

const COLUMNS = 3;
const PEOPLE_SHOWN = 18;

async function loadCandidates(t: Translate): Promise<OnboardingPerson[]> {
  // One page may not fill the grid, and as the ranking moves, somebody may be on both.
  const pages = await Promise.all([getPopularPeople(1), getPopularPeople(2)]);
  const people = new Map(pages.flat().map((person) => [person.id, person]));
  return [...people.values()]
    .filter(({ profile_path }) => profile_path)
    .slice(0, PEOPLE_SHOWN)
    .map((person) => ({
      id: person.id,
      name: person.name ?? '',
      profile_path: person.profile_path ?? null,
      department: localizedDepartmentLabel(t, person.known_for_department),
    }));
}

export function OnboardingPeopleScreen() {
  const { t, language } = useTranslation();
  const navigation = useOnboardingNavigation();
  const { people, togglePerson } = useOnboarding();
  const candidates = useLoad(() => loadCandidates(t), {
    tag: '[onboarding] people load failed:',
    key: language,
    keepPrevious: true,
  });
  const next = () => navigation.navigate('OnboardingNotifications');

  return (
    <StepPage
      step={5}
      footer={
        <OnboardingFooter
          continueLabel={onboardingContinueLabel(t, people.length)}
          onContinue={next}
          onSkip={next}
        />
      }
    >
      <StepTitle
        before={t('onboarding.people.titleBefore')}
        highlight={t('onboarding.people.titleHighlight')}
        subtitle={t('onboarding.people.subtitle')}
      />
      {candidates.isLoading && !candidates.data ? (
        <SkeletonGrid columns={COLUMNS} count={9} />
      ) : candidates.error !== null && !candidates.data ? (
        <ErrorState message={candidates.error} onRetry={candidates.reload} />
      ) : (
        <TileGrid columns={COLUMNS}>
          {candidates.data?.map((person) => (
            <OnboardingImageCard
              key={person.id}
              uri={posterUrl(person.profile_path, 'w342')}
              label={person.name}
              selected={people.some(({ id }) => id === person.id)}
              onPress={() => togglePerson(person)}
            />
          ))}
        </TileGrid>
      )}
    </StepPage>
  );
}
