import { useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withSpring,
  withTiming,
} from 'react-native-reanimated';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { DURATION, EASING, SPRING } from '@/ui/motion/motion';
import { usePulse } from '@/ui/motion/useSwing';
import { ZoomIn } from '@/ui/motion/ZoomIn';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { localizeImportStages } from './importTexts';
import type { ImportCounters, ImportStage } from './stageModel';

const DOT_SIZE = 24;

/** The stages of a running import, and how many titles and episodes it has handled. */
export function LiveStatus({
  stages,
  counters,
}: {
  stages: ImportStage[];
  counters: ImportCounters;
}) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const counter = (kind: 'shows' | 'movies' | 'episodes') => ({
    label: t(`import.progress.counters.${kind}`),
    done: counters[`${kind}Done`],
    total: counters[`${kind}Total`],
  });
  return (
    <>
      <Card>
        <Text variant="caption" weight="800" color="gray" heading={2} style={styles.heading}>
          {t('import.progress.liveStatus')}
        </Text>
        {localizeImportStages(t, stages).map((stage, index) => (
          <TimelineStep key={stage.key} stage={stage} isLast={index === stages.length - 1} />
        ))}
      </Card>
      <View style={styles.counters}>
        <LiveCounter {...counter('shows')} style={styles.half} />
        <LiveCounter {...counter('movies')} style={styles.half} />
      </View>
      {counters.episodesTotal > 0 && <LiveCounter {...counter('episodes')} />}
    </>
  );
}

function TimelineStep({
  stage: { title, status },
  isLast,
}: {
  stage: ImportStage;
  isLast: boolean;
}) {
  const styles = useStyles(getStyles);
  const isActive = status === 'active';
  const isPending = status === 'pending';
  const pulse = usePulse(isActive, 1.06, 700);
  // Grows from the dot, which has to stay on the connectors' line.
  const transformOrigin = useI18nLayout().rtl ? 'right' : 'left';
  return (
    <View style={isPending && styles.faded}>
      <Animated.View style={[styles.step, { transformOrigin }, pulse]}>
        <View style={[styles.dot, styles[status]]}>
          {isPending && <View style={styles.mark} />}
          {isActive && <Spinner size={14} />}
          {status === 'done' && (
            <ZoomIn from={0.6}>
              <Icon name="checkmark" size={13} color="onPrimary" />
            </ZoomIn>
          )}
        </View>
        <Text color={isPending ? 'gray' : 'ink'} weight={isActive ? '800' : '600'}>
          {title}
        </Text>
      </Animated.View>
      {!isLast && <View style={[styles.connector, status === 'done' && styles.passed]} />}
    </View>
  );
}

const formatCount = (count: number) => count.toLocaleString();

type CounterProps = { label: string; done: number; total: number; style?: StyleProp<ViewStyle> };

function LiveCounter({ label, done, total, style }: CounterProps) {
  const styles = useStyles(getStyles);
  const scale = useSharedValue(1);
  useEffect(() => {
    const grow = withTiming(1.06, { duration: DURATION.fast, easing: EASING.enter });
    scale.set(withSequence(grow, withSpring(1, SPRING.gentle)));
  }, [done, scale]);
  const bounce = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  if (!done && !total) return null;
  return (
    <Card accessible style={[styles.counter, style]}>
      <Text variant="caption" color="gray">
        {label}
      </Text>
      <Animated.View style={[styles.value, bounce]}>
        <Text variant="section" latin>
          <Text color="primary">{formatCount(done)}</Text>
          {` / ${formatCount(total)}`}
        </Text>
      </Animated.View>
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    heading: { marginBottom: spacing.md, letterSpacing: 1.2, textTransform: 'uppercase' },
    faded: { opacity: 0.45 },
    step: { alignSelf: 'flex-start', flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    dot: {
      width: DOT_SIZE,
      height: DOT_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderRadius: radius.pill,
    },
    pending: { borderColor: colors.border },
    active: { borderColor: colors.primary },
    done: { borderColor: colors.primary, backgroundColor: colors.primary },
    mark: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.border },
    connector: {
      width: 2,
      height: 8,
      marginStart: DOT_SIZE / 2 - 1,
      backgroundColor: colors.border,
    },
    passed: { opacity: 0.55, backgroundColor: colors.primary },
    counters: { flexDirection: 'row', gap: spacing.md },
    half: { flex: 1 },
    counter: { gap: 2, paddingVertical: spacing.md },
    value: { alignSelf: 'flex-start' },
  });
