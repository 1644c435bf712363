import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { DURATION } from '@/ui/motion/motion';
import { EnteringView } from '@/ui/motion/StaggerItem';
import { useBottomInset } from '@/ui/screen/insets';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { ImportErrorCard } from './ImportErrorCard';
import { LiveStatus } from './LiveStatus';
import { ProgressRing, SubtleConfetti } from './ProgressRing';
import type { ImportProgressState } from './useImportProgressController';

type Props = Pick<
  ImportProgressState,
  'displayPct' | 'percentLabel' | 'stages' | 'counters' | 'etaLabel' | 'complete' | 'error'
> & {
  fileName: string;
  cancelling: boolean;
  onCancel: () => void;
  onTryAgain: () => void;
  onExplore?: () => void;
  exploreLabel?: string;
};

/** A TV Time import from its start until its summary shows: running, failed or complete. */
export function TvTimeImportProgressView(props: Props) {
  const { t } = useTranslation();
  if (props.error) {
    return (
      <View style={styles.failure}>
        <ImportErrorCard message={props.error} />
        <Button
          size="large"
          label={t('import.common.tryAgain')}
          accessibilityLabel={t('import.common.tryAgainA11y')}
          onPress={() => props.onTryAgain()}
        />
      </View>
    );
  }
  return props.complete ? <Success {...props} /> : <Running {...props} />;
}

function Headline({
  percent,
  title,
  subtitle,
}: {
  percent: number;
  title: string;
  subtitle: string;
}) {
  return (
    <>
      <Text size={34} weight="800" latin style={styles.percent}>{`${percent}%`}</Text>
      <Text variant="section" size={18} heading={2} align="center">
        {title}
      </Text>
      <Text color="gray" align="center">
        {subtitle}
      </Text>
    </>
  );
}

function Success({ onExplore, exploreLabel }: Props) {
  const { t } = useTranslation();
  return (
    <EnteringView delay={0} duration={DURATION.slow} style={styles.success}>
      <View style={styles.hero}>
        <SubtleConfetti />
        <ProgressRing progress={1} complete />
        <Headline
          percent={100}
          title={t('import.progress.completeTitle')}
          subtitle={t('import.progress.completeSub')}
        />
      </View>
      {onExplore && (
        <Button
          size="large"
          label={exploreLabel || t('import.common.exploreLibrary')}
          onPress={() => onExplore()}
        />
      )}
    </EnteringView>
  );
}

function Running(props: Props) {
  const { displayPct, percentLabel, stages, counters, etaLabel, fileName, cancelling } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const paddingBottom = useBottomInset();
  return (
    <View style={styles.running}>
      <ScrollPage
        tabIndex={0}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.page}
      >
        <View style={styles.hero}>
          <ProgressRing progress={displayPct} />
          <Headline
            percent={percentLabel}
            title={t('import.progress.importingTitle')}
            subtitle={t('import.progress.importingSub')}
          />
          {!!fileName && (
            <Text variant="caption" color="gray" numberOfLines={1} style={styles.file}>
              {fileName}
            </Text>
          )}
        </View>
        <Text weight="700" color="primary" align="center">
          {etaLabel}
        </Text>
        <LiveStatus stages={stages} counters={counters} />
        <Card style={styles.reassurance}>
          <Icon name="shield-checkmark-outline" size={22} color="primary" />
          <View style={styles.texts}>
            <Text size={12.5} weight="700">
              {t('import.progress.reassureTitle')}
            </Text>
            <Text variant="caption" color="gray">
              {t('import.progress.reassureBody')}
            </Text>
          </View>
        </Card>
      </ScrollPage>
      <View style={[styles.footer, { paddingBottom, borderColor: colors.border }]}>
        <Button
          variant="link"
          color="danger"
          dim={false}
          label={t(cancelling ? 'import.common.cancellingDots' : 'import.progress.cancelImport')}
          accessibilityLabel={t('import.progress.cancelImport')}
          disabled={cancelling}
          onPress={props.onCancel}
          style={styles.cancel}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { gap: spacing.lg, padding: spacing.lg },
  success: { gap: spacing.xl, padding: spacing.lg, paddingTop: 72 },
  running: { flex: 1 },
  page: { gap: spacing.md, paddingBottom: spacing.lg },
  hero: { alignItems: 'center', gap: spacing.xs, paddingTop: spacing.sm },
  percent: { marginTop: spacing.sm },
  file: { maxWidth: '88%' },
  reassurance: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  texts: { flex: 1, gap: 2 },
  footer: { alignItems: 'center', borderTopWidth: StyleSheet.hairlineWidth },
  cancel: { height: 44, justifyContent: 'center' },
});
