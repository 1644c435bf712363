import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import { tmdbTrending } from '@/catalog/tmdbLists';
import { useLoad } from '@/core/loading/useLoad';
import { clamp } from '@/core/values/clamp';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Poster } from '@/ui/pictures/Poster';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { useBottomInset, useScreenTopInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { OnboardingProgressBar, TOTAL_STEPS } from './frame/OnboardingHeader';
import { StepTitle, useOnboardingEnter } from './frame/StepPage';
import { useOnboarding } from './OnboardingProvider';
import { useOnboardingNavigation } from './routes';

const WALL_POSTERS = 12;
const COLUMN_OFFSETS = [-48, -12, -64];
/** About what the logo, the texts and the buttons take at the bottom of the screen. */
const CONTENT_HEIGHT = 420;

export function OnboardingWelcomeScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useOnboardingNavigation();
  const { chooseFlow } = useOnboarding();
  const enter = useOnboardingEnter();
  const insets = { paddingTop: useScreenTopInset(0), paddingBottom: useBottomInset() };

  return (
    <Screen edgeToEdge>
      <PosterWall />
      <Animated.View style={[styles.content, insets, enter]}>
        <VondrelLogo size={72} decorative style={styles.logo} />
        <StepTitle
          centered
          before={t('onboarding.welcome.titleBefore')}
          highlight={t('onboarding.welcome.titleHighlight')}
          subtitle={t('onboarding.welcome.subtitle')}
        />
        <View style={styles.steps}>
          <Text weight="800" color="gray" latin>
            <Text color="primary">1</Text>
            {` / ${TOTAL_STEPS}`}
          </Text>
          <OnboardingProgressBar step={1} style={styles.bar} />
        </View>
        <PathButton
          primary
          icon="sync"
          title={t('onboarding.welcome.importLibrary')}
          subtitle={t('onboarding.welcome.importFromTvTime')}
          onPress={() => {
            chooseFlow('import');
            navigation.navigate('OnboardingImportSource');
          }}
        />
        <PathButton
          icon="add"
          title={t('onboarding.welcome.startFresh')}
          subtitle={t('onboarding.welcome.buildWatchlist')}
          onPress={() => {
            chooseFlow('fresh');
            navigation.navigate('OnboardingGenres');
          }}
        />
      </Animated.View>
    </Screen>
  );
}

async function loadWallPosters() {
  const trending = await tmdbTrending('all', 'week');
  return trending
    .filter(({ poster_path }) => poster_path)
    .slice(0, WALL_POSTERS)
    .map(({ media_type, id, poster_path }) => ({
      key: `${media_type}-${id}`,
      image: posterUrl(poster_path, 'w342'),
    }));
}

function PosterWall() {
  const styles = useStyles(getStyles);
  const { bg } = useTheme().colors;
  const posters = useLoad(loadWallPosters, { tag: '[onboarding] posters load failed:' }).data;
  // On a short screen the texts begin higher up, and so must the fade behind them.
  const fadedAt = clamp(1 - CONTENT_HEIGHT / useWindowDimensions().height, 0.1, 0.55);
  return (
    <View aria-hidden style={styles.backdrop}>
      <View style={styles.wall}>
        {COLUMN_OFFSETS.map((marginTop, column) => (
          <View key={column} style={[styles.column, { marginTop }]}>
            {posters
              ?.filter((_, index) => index % COLUMN_OFFSETS.length === column)
              .map(({ key, image }) => (
                <Poster key={key} uri={image} radius={radius.md} fallback={null} />
              ))}
          </View>
        ))}
      </View>
      <LinearGradient
        colors={[withAlpha(bg, 0.55), withAlpha(bg, 0.9), bg]}
        locations={[0, fadedAt, 0.82]}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

type PathProps = {
  icon: IconName;
  title: string;
  subtitle: string;
  primary?: boolean;
  onPress: () => void;
};

function PathButton({ icon, title, subtitle, primary, onPress }: PathProps) {
  const styles = useStyles(getStyles);
  const secondary = primary ? 'onPrimary' : 'gray';
  return (
    <PressableScale
      accessibilityRole="button"
      hitSlop={0}
      onPress={onPress}
      style={[styles.path, primary && styles.primaryPath]}
    >
      <View style={[styles.iconBox, primary && styles.primaryIconBox]}>
        <Icon name={icon} size={22} color={primary ? 'primary' : 'ink'} />
      </View>
      <View style={styles.pathTexts}>
        <Text variant="section" color={primary ? 'onPrimary' : 'ink'}>
          {title}
        </Text>
        <Text size={12.5} color={secondary} style={primary && styles.faded}>
          {subtitle}
        </Text>
      </View>
      <Icon name={CHEVRON_FORWARD} color={secondary} />
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    backdrop: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
    wall: { flexDirection: 'row', gap: spacing.sm, paddingHorizontal: spacing.sm, opacity: 0.9 },
    column: { flex: 1, gap: spacing.sm },
    content: { flex: 1, justifyContent: 'flex-end', gap: spacing.md, padding: spacing.xl },
    logo: { alignSelf: 'center' },
    steps: { alignItems: 'center', gap: spacing.sm, marginBottom: spacing.lg },
    bar: { width: '56%' },
    path: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    primaryPath: { borderColor: colors.primary, backgroundColor: colors.primary },
    iconBox: {
      width: 44,
      height: 44,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.md,
      backgroundColor: colors.cardAlt,
    },
    primaryIconBox: { backgroundColor: colors.onPrimary },
    pathTexts: { flex: 1, gap: 2 },
    faded: { opacity: 0.72 },
  });
