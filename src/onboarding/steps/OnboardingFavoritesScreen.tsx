import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { tmdbList } from '@/catalog/tmdbLists';
import type { MediaType } from '@/core/backend/database';
import { useLoad } from '@/core/loading/useLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { OnboardingFooter } from '@/onboarding/frame/OnboardingFooter';
import { StepPage, StepTitle } from '@/onboarding/frame/StepPage';
import { OnboardingImageCard, SkeletonGrid, TileGrid } from '@/onboarding/frame/tiles';
import { favoriteKey, useOnboarding } from '@/onboarding/OnboardingProvider';
import type { OnboardingFavorite } from '@/onboarding/onboardingStatus';
import { useOnboardingNavigation } from '@/onboarding/routes';
import { MIN_FAVORITES } from '@/taste/vocabulary';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

const COLUMNS = 4;
const TITLES_PER_TYPE = 20;

async function popularTitles(mediaType: MediaType): Promise<OnboardingFavorite[]> {
  const results = await tmdbList(mediaType, 'popular');
  return results
    .flatMap(({ id, title, name, poster_path }) =>
      poster_path ? { id, mediaType, title: title || name || '', poster_path } : [],
    )
    .slice(0, TITLES_PER_TYPE);
}

async function loadCandidates() {
  const [movie, tv] = await Promise.all([popularTitles('movie'), popularTitles('tv')]);
  return { movie, tv };
}

export function OnboardingFavoritesScreen() {
  const { t } = useTranslation();
  const navigation = useOnboardingNavigation();
  const { favorites, toggleFavorite } = useOnboarding();
  const [segment, setSegment] = useState<MediaType>('movie');
  const candidates = useLoad(loadCandidates, { tag: '[onboarding] favorites load failed:' });
  const pickedKeys = favorites.map(favoriteKey);
  const hasEnough = favorites.length >= MIN_FAVORITES;
  const next = () => navigation.navigate('OnboardingPeople');

  return (
    <StepPage
      step={4}
      footer={
        <>
          <Text color="gray" align="center" aria-live="polite" style={styles.count}>
            <Text weight="800" color={hasEnough ? 'primary' : 'ink'}>
              {t('onboarding.favorites.selectedCount', { count: favorites.length })}
            </Text>
            {'  '}
            {t('onboarding.favorites.minimumHint', { min: MIN_FAVORITES })}
          </Text>
          <OnboardingFooter continueDisabled={!hasEnough} onContinue={next} onSkip={next} />
        </>
      }
    >
      <StepTitle
        before={t('onboarding.favorites.titleBefore')}
        highlight={t('onboarding.favorites.titleHighlight')}
        subtitle={t('onboarding.favorites.subtitle', { min: MIN_FAVORITES })}
      />
      <SegmentedBar
        variant="boxes"
        height={42}
        segments={[
          { key: 'movie', icon: 'film', label: t('onboarding.favorites.movies') },
          { key: 'tv', icon: 'tv', label: t('onboarding.favorites.tvShows') },
        ]}
        value={segment}
        onChange={setSegment}
      />
      {candidates.isLoading ? (
        <SkeletonGrid columns={COLUMNS} count={12} />
      ) : candidates.error !== null && !candidates.data ? (
        <ErrorState message={candidates.error} onRetry={candidates.reload} />
      ) : (
        <TileGrid columns={COLUMNS}>
          {candidates.data?.[segment].map((entry) => (
            <OnboardingImageCard
              key={favoriteKey(entry)}
              uri={posterUrl(entry.poster_path, 'w342')}
              accessibilityLabel={entry.title}
              selected={pickedKeys.includes(favoriteKey(entry))}
              onPress={() => toggleFavorite(entry)}
            />
          ))}
        </TileGrid>
      )}
    </StepPage>
  );
}

const styles = StyleSheet.create({ count: { paddingTop: spacing.sm } });
