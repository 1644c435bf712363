import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/Icon';
import { DURATION, STAGGER } from '@/ui/motion/motion';
import { EnteringView } from '@/ui/motion/StaggerItem';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';
import { usePulse, useSwing } from '@/ui/motion/useSwing';
import { ZoomIn } from '@/ui/motion/ZoomIn';
import { RadialGlow } from '@/ui/pictures/RadialGlow';
import { Text } from '@/ui/Text';
import { spacing, withAlpha } from '@/ui/theme/theme';

import { CANVAS, GOLD, IMPORT_COMPLETE_RADIUS } from './palette';

const STAGE = 168;

export function ImportHero({ fileName }: { fileName: string }) {
  const { t } = useTranslation();
  const moves = !useReduceMotion();
  const halo = usePulse(moves, 1.06, 1200);
  return (
    <EnteringView delay={40} duration={DURATION.slow} style={styles.hero}>
      <View style={styles.stage}>
        {moves && Array.from({ length: 10 }, (_, index) => <Particle key={index} index={index} />)}
        <Animated.View style={[StyleSheet.absoluteFill, halo]}>
          <RadialGlow size={STAGE} color={GOLD} opacities={[0.38, 0.14]} midpoint={0.42} />
        </Animated.View>
        <ZoomIn from={0.55} style={[styles.disc, styles.badge]}>
          <View style={[styles.disc, styles.core]}>
            <Icon name="checkmark" size={42} color={GOLD} />
          </View>
        </ZoomIn>
      </View>
      <Text variant="title" size={28} color={GOLD} heading={2} align="center">
        {t('import.progress.completeTitle')}
      </Text>
      <Text role="alert" size={15} align="center">
        {t('import.progress.completeSub')}
      </Text>
      {!!fileName && (
        <View style={styles.file}>
          <Icon name="document-outline" size={13} color={GOLD} />
          <Text variant="caption" color={GOLD} numberOfLines={1} style={styles.fileName}>
            {fileName}
          </Text>
        </View>
      )}
    </EnteringView>
  );
}

function Particle({ index }: { index: number }) {
  const delay = STAGGER.delay(index % 6) + 120;
  const opacity = useSwing(true, { rest: 0, to: 0.75, back: 0.15, duration: 900, delay });
  const drift = useSwing(true, { rest: 0, to: -6, back: 4, duration: 1400, delay });
  const motion = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateY: drift.get() }],
  }));
  const size = 2 + (index % 3);
  const place = { left: 18 + ((29 * index) % 132), top: 10 + ((37 * index) % 120) };
  return <Animated.View style={[styles.particle, place, { width: size, height: size }, motion]} />;
}

const styles = StyleSheet.create({
  hero: { alignItems: 'center', gap: spacing.xs, marginBottom: spacing.sm },
  stage: { width: STAGE, height: STAGE, alignItems: 'center', justifyContent: 'center' },
  particle: { position: 'absolute', borderRadius: 2, backgroundColor: GOLD },
  disc: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: IMPORT_COMPLETE_RADIUS.pill,
  },
  badge: {
    width: 92,
    height: 92,
    borderColor: withAlpha(GOLD, 0.55),
    backgroundColor: withAlpha(GOLD, 0.12),
    boxShadow: `0 0 24px ${withAlpha(GOLD, 0.35)}`,
  },
  core: { width: 72, height: 72, borderColor: withAlpha(GOLD, 0.28), backgroundColor: CANVAS },
  file: {
    maxWidth: '88%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    marginTop: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: 6,
    borderRadius: IMPORT_COMPLETE_RADIUS.pill,
    backgroundColor: withAlpha(GOLD, 0.12),
  },
  fileName: { flexShrink: 1 },
});
