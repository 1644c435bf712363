import { StyleSheet, View } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { InfoRow } from '@/onboarding/frame/cards';
import { OnboardingFooter } from '@/onboarding/frame/OnboardingFooter';
import { StepPage, StepTitle } from '@/onboarding/frame/StepPage';
import { useOnboarding } from '@/onboarding/OnboardingProvider';
import { useOnboardingNavigation } from '@/onboarding/routes';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { TvTimeMark } from './TvTimeMark';

const TRUST_ROWS = [
  ['safe', 'shield-outline'],
  ['oneTime', 'time-outline'],
  ['control', 'lock-closed-outline'],
] as const;

export function OnboardingImportSourceScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useOnboardingNavigation();
  const { chooseFlow } = useOnboarding();

  function skip() {
    chooseFlow('fresh');
    navigation.navigate('OnboardingGenres');
  }

  return (
    <StepPage step={2} footer={<OnboardingFooter onSkip={skip} />}>
      <StepTitle
        before={t('onboarding.import.source.titleBefore')}
        highlight={t('onboarding.import.source.titleHighlight')}
        subtitle={t('onboarding.import.source.subtitle')}
      />
      <PressableScale
        accessibilityRole="button"
        accessibilityHint={t('onboarding.import.source.importFromTvTime')}
        onPress={() => navigation.navigate('OnboardingImportExplain')}
        style={styles.source}
      >
        <TvTimeMark size={48} />
        <View style={styles.texts}>
          <View style={styles.name}>
            <Text variant="section">{t('onboarding.import.source.tvTime')}</Text>
            <View style={styles.badge}>
              <Text size={10.5} weight="800" color="onPrimary">
                {t('onboarding.import.source.mostPopular')}
              </Text>
            </View>
          </View>
          <Text size={12.5} color="gray">
            {t('onboarding.import.source.tvTimeSubtitle')}
          </Text>
        </View>
        <Icon name={CHEVRON_FORWARD} color="gray" />
      </PressableScale>
      <Card divided style={styles.comingSoon}>
        <InfoRow
          icon="rocket-outline"
          title={t('onboarding.import.source.comingSoonTitle')}
          subtitle={t('onboarding.import.source.comingSoonSubtitle')}
        />
      </Card>
      <Card divided>
        {TRUST_ROWS.map(([key, icon]) => (
          <InfoRow
            key={key}
            icon={icon}
            title={t(`onboarding.import.source.trust.${key}Title`)}
            subtitle={t(`onboarding.import.source.trust.${key}Subtitle`)}
          />
        ))}
      </Card>
    </StepPage>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    source: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.lg,
      borderWidth: 1.5,
      borderColor: colors.primary,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    texts: { flex: 1, gap: spacing.xs },
    name: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    badge: {
      paddingHorizontal: spacing.sm,
      paddingVertical: 2,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
    comingSoon: { borderWidth: 1.5, borderStyle: 'dashed', backgroundColor: 'transparent' },
  });
