import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { StatRing } from '@/ui/rings/StatRing';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { type WatchProgress, watchProgress } from './watchProgress';

type Props = WatchProgress & {
  onPress?: () => void;
  /** Stands under the ring. */
  subtitle?: string;
  tint?: string;
  /** For rewatch passes beyond the colours that tell them apart. */
  rewatchTint?: string;
  paused?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** How far a member is in a series. English in both languages. */
export function WatchProgressBar({ subtitle = 'Your Progress', paused = false, ...props }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const progress = watchProgress(props, props.rewatchTint ?? colors.accent);
  if (!progress) return null;
  const { watched, total, cycles, percent, rings, badge } = progress;
  const tint = props.tint ?? colors.primary;

  return (
    <Pressable
      accessibilityRole={props.onPress && 'button'}
      disabled={!props.onPress}
      onPress={props.onPress}
      style={({ pressed }) => [styles.card, pressed && styles.pressed, props.style]}
    >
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
            <Text style={[styles.percent, rings.length > 1 && styles.small, { color: tint }]}>
              {percent}%
            </Text>
          </StatRing>
          {badge && (
            <View style={[styles.badge, { backgroundColor: badge.color }]}>
              <Text style={styles.badgeText}>{badge.text}</Text>
            </View>
          )}
        </View>
        <Text style={styles.subtitle}>{subtitle}</Text>
        {paused && (
          <View style={styles.paused}>
            <Ionicons name="pause-circle-outline" size={12} color={colors.accent} />
            <Text style={styles.pausedText}>Paused</Text>
          </View>
        )}
      </View>
      <View style={styles.divider} />
      <View style={styles.texts}>
        <Text style={[styles.sentence, { textAlign }]}>
          {"You've watched "}
          <Text style={styles.strong}>{watched}</Text>
          {' of '}
          <Text style={styles.strong}>{total}</Text>
          {' episodes'}
          {cycles > 0 && (
            <Text style={styles.passes}>{` · ${cycles}/5 rewatch${cycles === 1 ? '' : 'es'}`}</Text>
          )}
        </Text>
        <Bar share={progress.share} color={tint} />
        {rings.map((ring) => (
          <Bar key={ring.color} share={ring.progress} color={ring.color} isThin />
        ))}
      </View>
    </Pressable>
  );
}

function Bar({ share, color, isThin }: { share: number; color: string; isThin?: boolean }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.bar, isThin && styles.thinBar]}>
      <View style={[styles.fill, { width: `${share * 100}%`, backgroundColor: color }]} />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.md,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    pressed: { opacity: 0.75 },
    ringColumn: { minWidth: 84, alignItems: 'center', gap: 5 },
    percent: { fontSize: 13, fontWeight: '800' },
    small: { fontSize: 10 },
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
    badgeText: { fontSize: 9, fontWeight: '800', color: '#FFFFFF' },
    subtitle: { fontSize: 10.5, fontWeight: '600', color: colors.gray },
    paused: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 3,
      paddingHorizontal: 7,
      paddingVertical: 2,
      borderRadius: radius.pill,
      backgroundColor: `${colors.accent}22`,
    },
    pausedText: { fontSize: 10, fontWeight: '700', color: colors.accent },
    divider: {
      width: StyleSheet.hairlineWidth,
      alignSelf: 'stretch',
      backgroundColor: colors.border,
    },
    texts: { flex: 1, gap: 4 },
    sentence: { marginBottom: 5, fontSize: 13, lineHeight: 19, color: colors.gray },
    strong: { fontWeight: '800', color: colors.ink },
    passes: { fontWeight: '700', color: colors.accent },
    bar: {
      height: 6,
      overflow: 'hidden',
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    thinBar: { height: 3.5 },
    fill: { height: '100%', borderRadius: radius.pill },
  });
