import { LinearGradient } from 'expo-linear-gradient';
import { Fragment, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { episodeCode } from '@/catalog/episodeKeys';
import { posterUrl } from '@/catalog/images';
import { CHEVRON_BACK, CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppWidth } from '@/platform/useAppWidth';
import { BlurCircleButton } from '@/ui/controls/BlurCircleButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { darkColors, radius, spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Facts = { voteAverage?: number | null; runtime?: number | null; airDateLabel?: string | null };

type Props = Facts & {
  heroImagePath: string | null;
  seriesTitle: string | null | undefined;
  seasonNumber: number;
  episodeNumber: number;
  episodeName?: string | null;
  notAired: boolean;
  scrollY: SharedValue<number>;
  onBack: () => void;
  onOpenShow: () => void;
  /** At the end of the top bar. */
  menu: ReactNode;
};

const MIN_HEIGHT = 320;
const WHITE = '#FFFFFF';
const SOFT_WHITE = 'rgba(255,255,255,0.82)';
const DARKEST = 'rgba(0,0,0,0.92)';

/** The episode's picture with its name and facts; both fade as the page scrolls. */
export function EpisodeDetailHero({ scrollY, ...props }: Props) {
  const { t } = useTranslation();
  const { colors, mode } = useTheme();
  const { height: windowHeight } = useWindowDimensions();
  const width = useAppWidth() || 390;
  const height = Math.max(
    MIN_HEIGHT,
    Math.round(windowHeight > 100 ? 0.45 * windowHeight : 0.625 * width),
  );
  const paddingTop = Math.max(useSafeAreaInsets().top, 12) + 6;
  const reduced = useReduceMotion();

  const pictureFade = useAnimatedStyle(() => {
    const share = reduced ? 0 : Math.min(1, Math.max(0, scrollY.get() / (0.55 * height)));
    return { opacity: 1 - 0.72 * share };
  });
  const identityFade = useAnimatedStyle(() => {
    const share = reduced ? 0 : Math.min(1, Math.max(0, scrollY.get() / (0.45 * height)));
    return { opacity: 1 - share, transform: [{ translateY: -18 * share }] };
  });

  return (
    <View style={[styles.hero, { height }]}>
      <Animated.View renderToHardwareTextureAndroid style={[styles.picture, pictureFade]}>
        <Poster
          uri={posterUrl(props.heroImagePath, 'w780')}
          height={height}
          radius={0}
          fallback={<Icon name="film-outline" size={44} color={darkColors.gray} />}
          style={styles.fill}
        />
      </Animated.View>
      <LinearGradient
        colors={['rgba(0,0,0,0.42)', 'transparent']}
        locations={[0, 0.35]}
        style={[styles.gradient, { top: 0, height: Math.round(0.32 * height) }]}
      />
      {/* White text could not be read on a fade into the light page, so that one starts at an edge. */}
      <LinearGradient
        colors={['transparent', 'rgba(0,0,0,0.55)', DARKEST, mode === 'dark' ? colors.bg : DARKEST]}
        locations={[0, 0.35, 0.72, 1]}
        style={[styles.gradient, { bottom: 0, height: Math.round(0.48 * height) }]}
      />
      {props.notAired && (
        <View style={styles.centre}>
          <View style={styles.pill}>
            <Icon name="time-outline" size={14} color={WHITE} />
            <Text latin size={11.5} weight="800" color={WHITE} style={styles.capitals}>
              Not aired
            </Text>
          </View>
        </View>
      )}
      <View style={[styles.topBar, { paddingTop }]}>
        <BlurCircleButton
          icon={CHEVRON_BACK}
          accessibilityLabel={t('episodeDetail.back')}
          onPress={props.onBack}
        />
        {props.menu}
      </View>
      <Animated.View style={[styles.identity, identityFade]}>
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={`Open ${props.seriesTitle ?? ''}`}
          dim={0.75}
          hitSlop={8}
          onPress={props.onOpenShow}
          outerStyle={styles.chip}
          style={styles.pill}
        >
          <Text
            size={11}
            weight="800"
            color={WHITE}
            numberOfLines={1}
            adjustsFontSizeToFit
            style={styles.capitals}
          >
            {props.seriesTitle}
          </Text>
          <Icon name={CHEVRON_FORWARD} size={13} color={WHITE} />
        </PressableScale>
        <View>
          <Text size={13} weight="800" color="primary">
            {episodeCode(props.seasonNumber, props.episodeNumber)}
          </Text>
          {!!props.episodeName && (
            <Text variant="title" heading={1} size={26} color={WHITE} numberOfLines={2}>
              {props.episodeName}
            </Text>
          )}
        </View>
        <FactsLine {...props} />
      </Animated.View>
    </View>
  );
}

function FactsLine({ voteAverage, runtime, airDateLabel }: Facts) {
  const facts: { text: string; icon?: IconName; isVote?: boolean }[] = [];
  if (voteAverage) facts.push({ text: voteAverage.toFixed(1), icon: 'star', isVote: true });
  if (runtime) facts.push({ text: `${runtime} min` });
  if (airDateLabel) facts.push({ text: airDateLabel, icon: 'calendar-outline' });
  if (!facts.length) return null;
  return (
    <View style={styles.facts}>
      {facts.map(({ text, icon, isVote }, index) => (
        <Fragment key={text}>
          {index > 0 && (
            <Text aria-hidden color={SOFT_WHITE}>
              •
            </Text>
          )}
          {icon && <Icon name={icon} size={13} color={isVote ? 'primary' : SOFT_WHITE} />}
          <Text
            latin
            size={13}
            weight={isVote ? '800' : '600'}
            color={isVote ? 'primary' : SOFT_WHITE}
          >
            {text}
          </Text>
        </Fragment>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  hero: { overflow: 'hidden', backgroundColor: darkColors.card },
  picture: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  fill: { backgroundColor: darkColors.cardAlt },
  gradient: { position: 'absolute', start: 0, end: 0, pointerEvents: 'none' },
  centre: {
    ...StyleSheet.absoluteFill,
    bottom: 40,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  topBar: {
    zIndex: 1,
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.lg,
  },
  identity: {
    position: 'absolute',
    start: spacing.lg,
    end: spacing.lg,
    bottom: 18,
    gap: spacing.sm,
    pointerEvents: 'box-none',
  },
  chip: { alignSelf: 'flex-start', maxWidth: '100%' },
  pill: {
    minHeight: 28,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: spacing.md,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'rgba(255,255,255,0.25)',
    borderRadius: radius.pill,
    backgroundColor: 'rgba(16,16,20,0.62)',
  },
  capitals: { flexShrink: 1, letterSpacing: 1, textTransform: 'uppercase' },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
});
