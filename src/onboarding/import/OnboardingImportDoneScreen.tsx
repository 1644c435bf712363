import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { BadgeRewardOverlay } from '@/gamification/badges/BadgeRewardOverlay';
import { useTranslation } from '@/i18n/useTranslation';
import { hasImportBadges } from '@/importers/tvtime/useTvTimeImport';
import { InfoRow, SummaryCard } from '@/onboarding/frame/cards';
import { LastStepPage, StepTitle } from '@/onboarding/frame/StepPage';
import type { OnboardingScreenProps } from '@/onboarding/routes';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { OnboardingGlow } from '@/ui/pictures/OnboardingGlow';
import { Text } from '@/ui/Text';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { OnboardingImportSummary } from './importSummary';

function statsOf(summary: OnboardingImportSummary) {
  const others =
    summary.lists > 0 || summary.comments > 0
      ? ([
          ['lists', 'list-outline', summary.lists],
          ['comments', 'chatbubble-outline', summary.comments],
        ] as const)
      : ([
          ['watchDatesSaved', 'calendar-outline', summary.episodeDates],
          ['notMatched', 'help-circle-outline', summary.notMatched],
        ] as const);
  return [
    ['tvShows', 'tv-outline', summary.tvShows],
    ['movies', 'film-outline', summary.movies],
    ...others,
  ] as const;
}

export function OnboardingImportDoneScreen({
  route,
}: OnboardingScreenProps<'OnboardingImportDone'>) {
  const { summary, fileName } = route.params;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [celebrates, setCelebrates] = useState(false);
  useEffect(() => void hasImportBadges().then(setCelebrates), []);

  return (
    <>
      <LastStepPage
        step={7}
        labelKey="onboarding.header.importFromTvTime"
        startLabel={t('onboarding.import.done.startTracking')}
      >
        <OnboardingGlow size={190} style={styles.glow}>
          <View style={styles.ring}>
            <Icon name="checkmark" size={44} color="primary" />
          </View>
        </OnboardingGlow>
        <StepTitle
          centered
          before={t('onboarding.import.done.titleBefore')}
          highlight={t('onboarding.import.done.titleHighlight')}
          subtitle={t('onboarding.import.done.subtitle')}
        />
        <SummaryCard
          header={t('onboarding.import.done.summaryHeader')}
          fileName={fileName}
          cells={statsOf(summary).map(([key, icon, value]) => ({
            icon,
            value,
            label: t(`onboarding.import.done.stats.${key}`),
          }))}
        >
          {summary.skipped > 0 && (
            <Text variant="caption" color="gray" align="center">
              {t('onboarding.import.done.skipped', { count: summary.skipped })}
            </Text>
          )}
        </SummaryCard>
        <Card divided>
          <InfoRow
            icon="heart-outline"
            title={t('onboarding.import.done.journeyTitle')}
            subtitle={t('onboarding.import.done.journeySubtitle')}
          />
        </Card>
      </LastStepPage>
      <BadgeRewardOverlay active={celebrates} onDone={() => setCelebrates(false)} />
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    glow: { marginBottom: -24 },
    ring: {
      width: 92,
      height: 92,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 3,
      borderColor: colors.primary,
      borderRadius: radius.pill,
    },
  });
