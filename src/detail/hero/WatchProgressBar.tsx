import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { StatRing } from '@/ui/rings/StatRing';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { type WatchProgress, watchProgress } from './watchProgress';

type Props = WatchProgress & {
  onPress?: () => void;
  /** Shown under the ring. */
  subtitle?: string;
  tint?: string;
  /** For rewatch passes that have no colour of their own. */
  rewatchTint?: string;
  paused?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** How far a member is in a series. English in both languages. */
export function WatchProgressBar({ subtitle = 'Your Progress', paused = false, ...props }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const progress = watchProgress(props, props.rewatchTint ?? colors.accent);
  if (!progress) return null;
  const { watched, total, cycles, percent, rings, badge } = progress;
  const tint = props.tint ?? colors.primary;

  return (
    <PressableScale
      accessibilityRole={props.onPress && 'button'}
      disabled={!props.onPress}
      hitSlop={0}
      scaleTo={1}
      dim={0.75}
      onPress={props.onPress}
      outerStyle={props.style}
    >
      <Card style={styles.card}>
        <View style={styles.ringColumn}>
          <View>
            <StatRing
              progress={progress.share}
              size={58}
              strokeWidth={5}
              color={tint}
              trackColor={colors.cardAlt}
              extraRings={rings}
            >
              <Text size={rings.length > 1 ? 10 : 13} weight="800" color={tint}>
                {percent}%
              </Text>
            </StatRing>
            {badge && (
              <View style={[styles.badge, { backgroundColor: badge.color }]}>
                <Text size={9} weight="800" color="#FFFFFF">
                  {badge.text}
                </Text>
              </View>
            )}
          </View>
          <Text size={10.5} weight="600" color="gray">
            {subtitle}
          </Text>
          {paused && (
            <View style={styles.paused}>
              <Icon name="pause-circle-outline" size={12} color="accent" />
              <Text size={10} weight="700" color="accent">
                Paused
              </Text>
            </View>
          )}
        </View>
        <View style={styles.divider} />
        <View style={styles.texts}>
          <Text size={13} weight="400" color="gray" style={styles.sentence}>
            {"You've watched "}
            <Text weight="800" color="ink">
              {watched}
            </Text>
            {' of '}
            <Text weight="800" color="ink">
              {total}
            </Text>
            {' episodes'}
            {cycles > 0 && (
              <Text
                weight="700"
                color="accent"
              >{` · ${cycles}/5 rewatch${cycles === 1 ? '' : 'es'}`}</Text>
            )}
          </Text>
          <ProgressBar progress={progress.share} color={tint} trackColor="cardAlt" />
          {rings.map((ring) => (
            <ProgressBar key={ring.color} {...ring} height={3.5} trackColor="cardAlt" />
          ))}
        </View>
      </Card>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.md,
    },
    ringColumn: { minWidth: 84, alignItems: 'center', gap: 5 },
    badge: {
      position: 'absolute',
      top: -5,
      end: -12,
      minWidth: 22,
      alignItems: 'center',
      paddingHorizontal: 5,
      paddingVertical: 1,
      borderWidth: 2,
      borderColor: colors.card,
      borderRadius: radius.pill,
    },
    paused: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 3,
      paddingHorizontal: 7,
      paddingVertical: 2,
      borderRadius: radius.pill,
      backgroundColor: withAlpha(colors.accent, 0.133),
    },
    divider: {
      width: StyleSheet.hairlineWidth,
      alignSelf: 'stretch',
      backgroundColor: colors.border,
    },
    texts: { flex: 1, gap: 4 },
    sentence: { marginBottom: 5, lineHeight: 19 },
  });
