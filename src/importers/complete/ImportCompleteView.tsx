import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ARROW_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import type { TvTimeImportResult } from '@/importers/tvtime/types';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { DURATION } from '@/ui/motion/motion';
import { EnteringView } from '@/ui/motion/StaggerItem';
import { IconTile } from '@/ui/pictures/IconTile';
import { useTabBarInset } from '@/ui/screen/insets';
import { Text } from '@/ui/Text';
import { darkColors, spacing, withAlpha } from '@/ui/theme/theme';

import { ImportHero } from './ImportHero';
import { ImportStatsSection } from './ImportStatsSection';
import { CANVAS, GOLD, IMPORT_COMPLETE_RADIUS } from './palette';
import { buildCommentStats, buildListStats, buildMovieStats, buildShowStats } from './statRows';
import { UnmatchedTitlesSheet } from './UnmatchedTitlesSheet';

type Props = {
  result: TvTimeImportResult;
  fileName: string;
  onExplore: () => void;
  onBack: () => void;
};

/** The summary of a finished TV Time import. Made for the dark palette. */
export function ImportCompleteView({ result, fileName, onExplore, onBack }: Props) {
  const { t } = useTranslation();
  const paddingBottom = useTabBarInset(spacing.md);
  const [showsUnmatched, setShowsUnmatched] = useState(false);
  const sections = [
    { key: 'tvShows', icon: 'tv-outline', stats: buildShowStats(t, result) },
    { key: 'movies', icon: 'film-outline', stats: buildMovieStats(t, result.movies) },
    { key: 'lists', icon: 'list-outline', stats: buildListStats(t, result.lists) },
    { key: 'comments', icon: 'chatbubble-outline', stats: buildCommentStats(t, result.comments) },
  ] as const;
  const unmatched = [
    { label: t('import.complete.sections.tvShowsUnmatched'), items: result.notFound },
    { label: t('import.complete.sections.moviesUnmatched'), items: result.movies.notFound },
  ].filter(({ items }) => items.length > 0);

  return (
    <View style={styles.view}>
      <ScrollPage
        tabIndex={0}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.page}
      >
        <ImportHero fileName={fileName} />
        {sections.map(({ key, icon, stats }, index) => (
          <ImportStatsSection
            key={key}
            title={t(`import.complete.sections.${key}`)}
            icon={icon}
            stats={stats}
            staggerOffset={sections.slice(0, index).flatMap((above) => above.stats).length}
          />
        ))}
        {unmatched.length > 0 && (
          <EnteringView delay={240} duration={DURATION.slow}>
            <Button
              variant="outline"
              color="danger"
              label={t('import.complete.viewUnmatched')}
              accessibilityLabel={t('import.complete.viewUnmatchedA11y')}
              onPress={() => setShowsUnmatched(true)}
              style={styles.unmatched}
            />
          </EnteringView>
        )}
        <InfoCard text={t('import.complete.infoCard')} />
      </ScrollPage>
      <View style={[styles.footer, { paddingBottom }]}>
        <SuccessButton label={t('import.common.exploreLibrary')} onPress={onExplore} />
        <BackToProfileLink onPress={onBack} />
      </View>
      <UnmatchedTitlesSheet
        visible={showsUnmatched}
        groups={unmatched}
        onClose={() => setShowsUnmatched(false)}
      />
    </View>
  );
}

export function BackToProfileLink({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  return (
    <Button
      variant="link"
      color="gray"
      dim={false}
      label={t('import.common.backToProfile')}
      onPress={onPress}
      style={styles.back}
    />
  );
}

function InfoCard({ text }: { text: string }) {
  return (
    <EnteringView delay={280} duration={DURATION.slow}>
      <Card style={styles.info}>
        <IconTile icon="information-circle" iconSize={16} tint={GOLD} round />
        <Text size={12.5} color="gray" style={styles.infoText}>
          {text}
        </Text>
      </Card>
    </EnteringView>
  );
}

function SuccessButton({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <EnteringView delay={320} duration={DURATION.slow}>
      <PressableScale
        accessibilityRole="button"
        accessibilityLabel={label}
        onPress={onPress}
        style={styles.success}
      >
        <LinearGradient
          colors={['#F8D56A', GOLD, '#D4A62A']}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 1 }}
          style={styles.face}
        >
          <Icon name="library-outline" size={18} color="onPrimary" />
          <Text variant="section" color="onPrimary" align="center" style={styles.label}>
            {label}
          </Text>
          <Icon name={ARROW_FORWARD} size={18} color="onPrimary" />
        </LinearGradient>
      </PressableScale>
    </EnteringView>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1, backgroundColor: CANVAS },
  page: { gap: spacing.md, paddingBottom: spacing.lg },
  unmatched: { borderColor: darkColors.danger, borderRadius: IMPORT_COMPLETE_RADIUS.row },
  info: { flexDirection: 'row', gap: spacing.md },
  infoText: { flex: 1, lineHeight: 19 },
  footer: {
    gap: spacing.lg,
    padding: spacing.lg,
    paddingTop: spacing.md,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: darkColors.border,
  },
  back: { alignSelf: 'center' },
  success: {
    borderRadius: IMPORT_COMPLETE_RADIUS.button,
    boxShadow: `0 4px 18px ${withAlpha(GOLD, 0.28)}`,
  },
  face: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: spacing.xl,
    borderRadius: IMPORT_COMPLETE_RADIUS.button,
  },
  label: { flex: 1 },
});
