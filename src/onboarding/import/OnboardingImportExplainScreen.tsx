import { useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';

import { settings } from '@/core/settings';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { pickTvTimeZip } from '@/importers/files/importFiles';
import { ImportErrorCard } from '@/importers/progress/ImportErrorCard';
import { mayBeExport } from '@/importers/tvtime/exportName';
import { InfoRow } from '@/onboarding/frame/cards';
import { OnboardingFooter } from '@/onboarding/frame/OnboardingFooter';
import { StepPage, StepTitle } from '@/onboarding/frame/StepPage';
import { useOnboardingNavigation } from '@/onboarding/routes';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { TvTimeMark } from './TvTimeMark';

const STEPS = [
  ['export', 'cloud-download-outline'],
  ['browse', 'folder-open-outline'],
  ['import', 'checkmark-circle-outline'],
] as const;
const SAFE_POINTS = ['noShare', 'inControl', 'reviewAfter'] as const;
const EXPORT_STEPS = ['web', 'settings', 'request', 'email'] as const;

export function OnboardingImportExplainScreen() {
  const { t } = useTranslation();
  const navigation = useOnboardingNavigation();
  const [isRefused, setIsRefused] = useState(false);
  const browseZip = useAction(pickTvTimeZip, {
    tag: '[OnboardingImport] pick failed:',
    optimistic: () => setIsRefused(false),
    onSuccess(file) {
      if (!file) return;
      if (!mayBeExport(file.name, ['zip', 'csv', 'txt'])) return setIsRefused(true);
      navigation.navigate('OnboardingImportProgress', { uri: file.uri, name: file.name });
    },
  });

  return (
    <StepPage
      step={3}
      labelKey="onboarding.header.importFromTvTime"
      footer={
        <>
          {/* Outside the scrolling body, whose end is off the screen. */}
          {isRefused && (
            <ImportErrorCard
              message={t('onboarding.import.explain.invalidExport')}
              style={styles.error}
            />
          )}
          <OnboardingFooter
            continueLabel={t('onboarding.footer.browseExportFile')}
            continueDisabled={browseZip.isBusy}
            onContinue={browseZip.run}
            onSkip={() => navigation.navigate('OnboardingGenres')}
          />
        </>
      }
    >
      <StepTitle
        mark={<TvTimeMark size={60} />}
        before={t('onboarding.import.explain.titleBefore')}
        highlight={t('onboarding.import.explain.titleHighlight')}
        subtitle={t('onboarding.import.explain.subtitle')}
      />
      <Card divided>
        <Text variant="section" heading={2} style={styles.cardTitle}>
          {t('onboarding.import.explain.howItWorks')}
        </Text>
        {STEPS.map(([key, icon]) => (
          <InfoRow
            key={key}
            icon={icon}
            title={t(`onboarding.import.explain.steps.${key}Title`)}
            subtitle={t(`onboarding.import.explain.steps.${key}Subtitle`)}
          />
        ))}
      </Card>
      <Card style={styles.card}>
        <View style={styles.line}>
          <Icon name="shield-outline" size={18} color="primary" />
          <Text variant="section" heading={2}>
            {t('onboarding.import.explain.dataSafeTitle')}
          </Text>
        </View>
        {SAFE_POINTS.map((key) => (
          <View key={key} style={styles.line}>
            <Icon name="checkmark" size={18} color="success" />
            <Text color="gray" style={styles.lineText}>
              {t(`onboarding.import.explain.safePoints.${key}`)}
            </Text>
          </View>
        ))}
      </Card>
      <Card style={styles.card}>
        <Text variant="section" heading={2}>
          {t('onboarding.import.explain.exportGuideTitle')}
        </Text>
        {EXPORT_STEPS.map((key, index) => (
          <View key={key} accessible style={[styles.line, styles.numbered]}>
            <Text color="gray" style={styles.number}>{`${index + 1}.`}</Text>
            <Text color="gray" style={styles.lineText}>
              {t(`onboarding.import.explain.exportSteps.${key}`)}
            </Text>
          </View>
        ))}
        <Button
          variant="secondary"
          icon="open-outline"
          label={t('onboarding.import.explain.openTvTime')}
          onPress={() => Linking.openURL(settings.tvTimeWebsiteUrl).catch(() => {})}
          style={styles.open}
        />
      </Card>
    </StepPage>
  );
}

const styles = StyleSheet.create({
  error: { marginHorizontal: spacing.lg, marginTop: spacing.sm },
  cardTitle: { paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  card: { gap: spacing.sm },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  lineText: { flexShrink: 1, lineHeight: 20 },
  numbered: { alignItems: 'flex-start' },
  number: { lineHeight: 20 },
  open: { marginTop: spacing.sm },
});
