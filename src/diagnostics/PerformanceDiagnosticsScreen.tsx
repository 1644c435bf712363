import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { StringDictionary } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { LeftToRight } from '@/platform/LeftToRight';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { SCALE } from '@/ui/motion/motion';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { isNativePerformanceAvailable } from './performanceModule';
import {
  buildHumanReadableSummary,
  deviceName,
  formatHz,
  formatMb,
  formatMs,
  formatPercent,
  isFigure,
  type PerformanceReport,
  scoreLabel,
} from './report';
import {
  useDiagnosticsAccess,
  useLiveFigures,
  usePerformanceTest,
  useReportActions,
} from './useDiagnostics';

type Texts = StringDictionary['performanceDiagnostics'];

const STEPS = [
  'preparing',
  'home',
  'tabNavigation',
  'scrolling',
  'detail',
  'search',
  'finalizing',
] as const;

export function PerformanceDiagnosticsScreen() {
  const hasAccess = useDiagnosticsAccess();
  return <Screen>{hasAccess ? <Diagnostics /> : <Spinner size="large" fill />}</Screen>;
}

function Diagnostics() {
  const { t } = useTranslation();
  const { report, step, isRunning, start, cancel } = usePerformanceTest();
  const stepName = t(`performanceDiagnostics.steps.${STEPS[step - 1] ?? 'preparing'}`);
  return (
    <>
      <ScreenHeader title={t('performanceDiagnostics.title')} />
      <ScrollPage contentContainerStyle={styles.body}>
        <Text color="gray">{t('performanceDiagnostics.subtitle')}</Text>
        <LiveCards isPaused={isRunning} />
        {isRunning ? (
          <SectionCard section="performanceTest">
            <View style={styles.row}>
              <Text style={styles.fill}>{`${step}/7 ${stepName}`}</Text>
              <Spinner />
            </View>
            <Button
              label={t('performanceDiagnostics.actions.cancelTest')}
              variant="secondary"
              scaleTo={SCALE.pressIcon}
              onPress={cancel}
            />
          </SectionCard>
        ) : (
          <Button
            label={t('performanceDiagnostics.actions.startTest')}
            icon="speedometer-outline"
            scaleTo={SCALE.pressIcon}
            onPress={() => start()}
          />
        )}
        {report && <ReportCards report={report} />}
      </ScrollPage>
    </>
  );
}

function LiveCards({ isPaused }: { isPaused: boolean }) {
  const { t } = useTranslation();
  const { environment, frames, cpu, memory } = useLiveFigures(isPaused) ?? {};
  const { widthPx, heightPx, refreshRateHz, frameBudgetMs } = environment?.display ?? {};
  const when = (condition: unknown, value: keyof Texts['values']) =>
    condition ? t(`performanceDiagnostics.values.${value}`) : null;
  return (
    <>
      <SectionCard section="device">
        <MetricRow metric="device" value={deviceName(environment?.device)} />
        <MetricRow metric="android" value={environment?.android.version} />
        <MetricRow metric="appVersion" value={environment?.app.version} />
        <MetricRow
          metric="resolution"
          value={widthPx && heightPx ? `${widthPx}×${heightPx}` : null}
        />
        <MetricRow metric="refreshRate" value={formatHz(refreshRateHz)} />
        <MetricRow metric="frameBudget" value={formatMs(frameBudgetMs)} />
        <MetricRow metric="ramDevice" value={formatMb(environment?.memory.totalRamMb)} />
        <MetricRow
          metric="nativeMetrics"
          value={when(isNativePerformanceAvailable(), 'available')}
        />
      </SectionCard>
      <SectionCard section="currentPerformance">
        <MetricRow
          metric="fps"
          value={when(frames?.available && isFigure(frames.totalFrames), 'measuredViaFrames')}
        />
        <MetricRow metric="frameTimeP90" value={formatMs(frames?.p90Ms)} />
        <MetricRow metric="jankyFrames" value={frames?.jankyFrames} />
        <MetricRow metric="jankyPercent" value={formatPercent(frames?.jankyPercent)} />
        <MetricRow metric="jsThread" />
        <MetricRow metric="uiThread" value={when(frames?.available, 'nativeFrameMetrics')} />
        <MetricRow metric="cpu" value={formatPercent(cpu?.totalPercent)} />
        <MetricRow metric="ramPss" value={formatMb(memory?.appPssMb)} />
      </SectionCard>
    </>
  );
}

function ReportCards({ report }: { report: PerformanceReport }) {
  const { t } = useTranslation();
  const { exportReport, sendReport } = useReportActions();
  const { overall, rating, bottleneck } = report.score;
  const button = { size: 'small', scaleTo: SCALE.pressIcon, style: styles.fill } as const;
  return (
    <>
      <SectionCard section="report">
        <LeftToRight>
          <Text variant="caption" latin selectable style={styles.summary}>
            {buildHumanReadableSummary(report)}
          </Text>
        </LeftToRight>
      </SectionCard>
      <View style={styles.row}>
        <Button
          {...button}
          label={t('performanceDiagnostics.actions.exportReport')}
          icon="download-outline"
          variant="secondary"
          busy={exportReport.isBusy}
          onPress={() => exportReport.run(report)}
        />
        <Button
          {...button}
          label={t('performanceDiagnostics.actions.sendReport')}
          icon="cloud-upload-outline"
          busy={sendReport.isBusy}
          onPress={() => sendReport.run(report)}
        />
      </View>
      <SectionCard section="overallScore">
        <MetricRow metric="overall" value={`${scoreLabel(overall)} (${rating})`} />
        <MetricRow metric="potentialBottleneck" value={bottleneck} />
      </SectionCard>
    </>
  );
}

function SectionCard({
  section,
  children,
}: {
  section: keyof Texts['sections'];
  children: ReactNode;
}) {
  const { t } = useTranslation();
  return (
    <Card style={styles.card}>
      <Text variant="section" heading={2}>
        {t(`performanceDiagnostics.sections.${section}`)}
      </Text>
      {children}
    </Card>
  );
}

function MetricRow({
  metric,
  value,
}: {
  metric: keyof Texts['metrics'];
  value?: string | number | null;
}) {
  const { t } = useTranslation();
  return (
    <View accessible style={styles.row}>
      <Text color="gray">{t(`performanceDiagnostics.metrics.${metric}`)}</Text>
      <Text weight="700" align="end" latin style={styles.fill}>
        {value ?? t('performanceDiagnostics.values.na')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  body: { gap: spacing.md },
  card: { gap: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  summary: { lineHeight: 17, textAlign: 'auto' },
});
