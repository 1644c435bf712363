/*
 * Lays out the page a member sees before an import: a hero card, feature tiles, the import button,
 * a cache card and the export steps. The main component passes its callbacks on and keeps no state
 * of its own. Fixed lists of keys drive the repeated rows, and each key completes a translation
 * path. Most blocks enter with growing delays, so the page builds from top to bottom.
 */
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { BackToProfileLink } from '@/importers/complete/ImportCompleteView';
import { ImportErrorCard } from '@/importers/progress/ImportErrorCard';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { DURATION, STAGGER } from '@/ui/motion/motion';
import { EnteringView } from '@/ui/motion/StaggerItem';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';
import { useSwing } from '@/ui/motion/useSwing';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CinematicIllustration } from './CinematicIllustration';
import { ClearCacheCard, DebugCard, type DebugProps } from './landingTools';

/**
 * Each entry is the last part of a key under import.tvTime.libraryItems, so a new one needs a text
 * there. The const assertion keeps the literal names for the typed lookup.
 */
const LIBRARY_ITEMS = ['tvShows', 'movies', 'watchHistory', 'lists', 'comments'] as const;

/**
 * Pairs of translation key and icon, shown from left to right. Each key needs both a title and a
 * caption text.
 */
const FEATURES = [
  ['oneTap', 'flash-outline'],
  ['smartMatch', 'sparkles-outline'],
  ['safe', 'shield-checkmark-outline'],
  ['retry', 'refresh-outline'],
] as const;

/**
 * The order is the order of the instructions, because the number before each step comes from its
 * position here.
 */
const EXPORT_STEPS = [
  ['openTvTime', 'phone-portrait-outline'],
  ['settings', 'settings-outline'],
  ['gdprExport', 'document-text-outline'],
  ['download', 'download-outline'],
  ['import', 'cloud-upload-outline'],
] as const;

/**
 * A zipError that is null or empty counts as no error.
 */
type Props = {
  zipError: string | null;
  onImport: () => void;
  onBack: () => void;
  /** Only once an export with a watch history has been read. */
  debug: DebugProps | null;
};

/**
 * A zipError changes two things together: the error card appears above the button, and the button
 * turns into a retry. It is turned into a boolean first, because an empty string left as a child
 * outside a Text would break rendering in React Native. The tiles add a stagger to a base delay of
 * 120, so they follow the hero card, which starts at 40.
 */
export function TvTimeImportLanding({ zipError, onImport, onBack, debug }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <ScrollPage showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
      <EnteringView delay={0} duration={DURATION.slow}>
        <Text color="gray" align="center">
          {t('import.tvTime.pageSub')}
        </Text>
      </EnteringView>
      <EnteringView delay={40} duration={DURATION.slow}>
        <HeroCard />
      </EnteringView>
      <View style={styles.features}>
        {FEATURES.map(([key, icon], index) => (
          <EnteringView key={key} delay={120 + STAGGER.delay(index)} style={styles.grow}>
            <Card accessible style={styles.feature}>
              <Icon name={icon} color="primary" />
              <Text size={12} weight="800" align="center">
                {t(`import.tvTime.features.${key}.title`)}
              </Text>
              <Text size={10.5} color="gray" align="center">
                {t(`import.tvTime.features.${key}.caption`)}
              </Text>
            </Card>
          </EnteringView>
        ))}
      </View>
      {!!zipError && <ImportErrorCard message={zipError} />}
      <EnteringView delay={220} duration={DURATION.slow}>
        <CallToAction isRetry={!!zipError} onPress={onImport} />
      </EnteringView>
      <EnteringView delay={260}>
        <ClearCacheCard />
      </EnteringView>
      <EnteringView delay={300}>
        <HowToCard />
      </EnteringView>
      {debug && <DebugCard {...debug} />}
      <BackToProfileLink onPress={onBack} />
    </ScrollPage>
  );
}

/**
 * The title is one heading in two colours. The line break at the end of its first part puts the
 * nested accent text on a line of its own, while both parts remain a single Text. The text column
 * takes the width that the fixed-size illustration leaves.
 */
function HeroCard() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.row}>
      <View style={[styles.grow, styles.heroTexts]}>
        <Text variant="title" size={20} heading={2}>
          {`${t('import.tvTime.heroTitle')}\n`}
          <Text color="primary">{t('import.tvTime.heroTitleAccent')}</Text>
        </Text>
        <Text size={12.5} color="gray">
          {t('import.tvTime.heroLead')}
        </Text>
        {LIBRARY_ITEMS.map((key) => (
          <View key={key} style={styles.row}>
            <View style={styles.bullet} />
            <Text weight="600">{t(`import.tvTime.libraryItems.${key}`)}</Text>
          </View>
        ))}
        <Text variant="caption" color="gray">
          {t('import.tvTime.heroFoot')}
        </Text>
      </View>
      <CinematicIllustration />
    </Card>
  );
}

/**
 * Returns a fragment, so the absolutely placed glow fills the wrapper that the parent puts around
 * it. The glow comes before the button and is therefore painted behind it. Only the visible label
 * changes on a retry; the accessibility label stays the same.
 */
function CallToAction({ isRetry, onPress }: { isRetry: boolean; onPress: () => void }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // The first argument is false under reduced motion. The opacity ranges from 0.3 to 0.7, so the
  // glow stays visible throughout the swing.
  const opacity = useSwing(!useReduceMotion(), { rest: 0.35, to: 0.7, back: 0.3, duration: 1400 });
  // The shared value is read inside the animated style, so the glow changes without rendering the
  // component again.
  const glow = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <>
      <Animated.View style={[styles.glow, glow]} />
      <Button
        size="large"
        icon="cloud-upload-outline"
        label={t(isRetry ? 'import.common.tryAgain' : 'import.tvTime.cta')}
        accessibilityLabel={t('import.tvTime.ctaA11y')}
        onPress={onPress}
        style={styles.action}
      />
    </>
  );
}

/**
 * A chevron stands before every step but the first, so five steps get four chevrons and none
 * trails the last. The number is index + 1, which makes the first row start with "1. ". The
 * writing direction is set on the text because a line that begins with a digit gives no direction
 * of its own.
 */
function HowToCard() {
  const { writingDirection } = useI18nLayout();
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <Card>
      <Text variant="section" color="primary" heading={2} style={styles.howTitle}>
        {t('import.tvTime.howTitle')}
      </Text>
      {EXPORT_STEPS.map(([key, icon], index) => (
        <Fragment key={key}>
          {index > 0 && <Icon name="chevron-down" size={14} color="gray" style={styles.chevron} />}
          <View style={styles.row}>
            <IconTile icon={icon} />
            <Text weight="600" style={[styles.grow, { writingDirection }]}>
              {`${index + 1}. ${t(`import.tvTime.exportSteps.${key}`)}`}
            </Text>
          </View>
        </Fragment>
      ))}
    </Card>
  );
}

/**
 * The tiles share the row equally through grow, and flexGrow on the card fills the height of its
 * wrapper, so tiles with short captions match the tallest one. The bullet's radius of 3 exceeds
 * half its size of 5, which makes it a circle.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { gap: spacing.lg },
    grow: { flex: 1 },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    heroTexts: { gap: 6 },
    bullet: { width: 5, height: 5, borderRadius: 3, backgroundColor: colors.primary },
    features: { flexDirection: 'row', gap: spacing.sm },
    feature: {
      flexGrow: 1,
      alignItems: 'center',
      gap: spacing.xs,
      paddingHorizontal: spacing.xs,
      paddingVertical: spacing.md,
    },
    glow: {
      ...StyleSheet.absoluteFill,
      borderRadius: radius.lg,
      boxShadow: `0 8px 18px ${withAlpha(colors.primary, 0.6)}`,
    },
    action: { minHeight: 62, borderRadius: radius.lg },
    howTitle: { marginBottom: spacing.md },
    chevron: { alignSelf: 'flex-start', marginHorizontal: spacing.sm, marginVertical: 2 },
  });
