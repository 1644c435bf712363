import { StyleSheet } from 'react-native';

import type { MediaType } from '@/core/backend/database';
import { useTranslation } from '@/i18n/useTranslation';
import { InfoRow, SummaryCard } from '@/onboarding/frame/cards';
import { LastStepPage, StepTitle } from '@/onboarding/frame/StepPage';
import { useOnboarding } from '@/onboarding/OnboardingProvider';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Card } from '@/ui/list/Card';
import { OnboardingGlow } from '@/ui/pictures/OnboardingGlow';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';

const PERKS = [
  ['personalized', 'sparkles'],
  ['stayInLoop', 'notifications'],
  ['readyToExplore', 'rocket'],
] as const;

export function OnboardingReadyScreen() {
  const { t } = useTranslation();
  const { genres, favorites, notificationsSummary } = useOnboarding();
  const countOf = (type: MediaType) => favorites.filter((pick) => pick.mediaType === type).length;
  const stats = [
    ['moviesSelected', 'film-outline', countOf('movie')],
    ['tvShowsSelected', 'tv-outline', countOf('tv')],
    ['genresSelected', 'heart-outline', genres.length],
    ['notificationsEnabled', 'notifications-outline', notificationsSummary?.typesOn ?? NO_FIGURE],
  ] as const;

  return (
    <LastStepPage step={7} startLabel={t('onboarding.ready.startWatching')}>
      <OnboardingGlow style={styles.glow}>
        <VondrelLogo size={88} decorative />
      </OnboardingGlow>
      <StepTitle
        centered
        before={t('onboarding.ready.titleBefore')}
        highlight={t('onboarding.ready.titleHighlight')}
        subtitle={t('onboarding.ready.subtitle')}
      />
      <SummaryCard
        header={t('onboarding.ready.summaryHeader')}
        cells={stats.map(([key, icon, value]) => ({
          icon,
          value,
          label: t(`onboarding.ready.stats.${key}`),
        }))}
      />
      <Card divided>
        {PERKS.map(([key, icon]) => (
          <InfoRow
            key={key}
            icon={icon}
            title={t(`onboarding.ready.perks.${key}Title`)}
            subtitle={t(`onboarding.ready.perks.${key}Subtitle`)}
          />
        ))}
      </Card>
    </LastStepPage>
  );
}

// The glow's edge is transparent, so it may overlap its neighbours.
const styles = StyleSheet.create({ glow: { marginTop: -32, marginBottom: -40 } });
