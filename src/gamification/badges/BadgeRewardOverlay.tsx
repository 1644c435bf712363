import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { withTiming } from 'react-native-reanimated';

import { useLoad } from '@/core/loading/useLoad';
import {
  CelebrationModal,
  CelebrationTurn,
  FADE_OUT_MS,
  useCardEntrance,
} from '@/gamification/CelebrationModal';
import { LeftToRight } from '@/platform/LeftToRight';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import { IconTile } from '@/ui/pictures/IconTile';
import { OnboardingGlow } from '@/ui/pictures/OnboardingGlow';
import { LiveRegion } from '@/ui/states/LiveRegion';
import { Text } from '@/ui/Text';
import { darkColors, radius, spacing, withAlpha } from '@/ui/theme/theme';
import { AlwaysDark } from '@/ui/theme/ThemeProvider';

import {
  type BadgeRewards,
  clearBadgeRewardQueue,
  peekBadgeRewardQueue,
  type UnlockedBadge,
} from './rewardQueue';

const CARD_MS = 2000;

type Props = {
  active: boolean;
  /** Called when nothing was queued, and after the overlay has closed. */
  onDone: () => void;
};

/** Plays the queued badges card by card, in English like the catalogue, and then clears the queue. */
export function BadgeRewardOverlay({ active, onDone }: Props) {
  if (!active) return null;
  return (
    <AlwaysDark>
      <CelebrationTurn>
        <QueuedCelebration onDone={onDone} />
      </CelebrationTurn>
    </AlwaysDark>
  );
}

/** Reads the queue only when its turn has come: the overlay before it may have played the same badges. */
function QueuedCelebration({ onDone }: Pick<Props, 'onDone'>) {
  const queue = useLoad(peekBadgeRewardQueue, {
    onLoad(entry) {
      if (!entry?.newlyUnlocked.length) onDone();
    },
  });
  if (!queue.data?.newlyUnlocked.length) return null;
  return <Celebration {...queue.data} onClosed={onDone} />;
}

function Celebration({
  newlyUnlocked: badges,
  showImportWelcome,
  onClosed,
}: BadgeRewards & { onClosed: () => void }) {
  const [showsWelcome, setShowsWelcome] = useState(showImportWelcome);
  const [index, setIndex] = useState(0);
  const [isLeaving, setIsLeaving] = useState(false);
  const [isClosing, setIsClosing] = useState(false);
  const isLast = index === badges.length - 1;

  function close() {
    if (isClosing) return;
    setIsClosing(true);
    void clearBadgeRewardQueue();
  }

  const advance = useEffectEvent(() => {
    if (!isLeaving) return setIsLeaving(true);
    if (isLast) return close();
    setIsLeaving(false);
    setIndex(index + 1);
  });
  useEffect(() => {
    if (showsWelcome || isClosing) return;
    const timer = setTimeout(() => advance(), isLeaving ? FADE_OUT_MS : CARD_MS);
    return () => clearTimeout(timer);
  }, [showsWelcome, isLeaving, isClosing]);

  return (
    <CelebrationModal
      label="Badge Earned"
      backdropColor={withAlpha(darkColors.bg, 0.92)}
      onClose={close}
      isClosing={isClosing}
      onClosed={onClosed}
    >
      {showsWelcome ? (
        <WelcomeCard count={badges.length} onContinue={() => setShowsWelcome(false)} />
      ) : (
        <>
          <LiveRegion role="alert" style={styles.place}>
            <BadgeCard key={index} badge={badges[index]!} isLeaving={isLeaving} />
          </LiveRegion>
          {isLast ? (
            <Button pill label="Done" onPress={close} style={styles.button} />
          ) : (
            <LeftToRight style={styles.controls}>
              <Button
                pill
                variant="outline"
                label="Skip"
                onPress={() => setIsLeaving(true)}
                style={styles.control}
              />
              <Text weight="700" color="gray" latin>{`${index + 1} / ${badges.length}`}</Text>
              <Button pill label="View All" onPress={close} style={styles.control} />
            </LeftToRight>
          )}
        </>
      )}
    </CelebrationModal>
  );
}

function WelcomeCard({ count, onContinue }: { count: number; onContinue: () => void }) {
  return (
    <View style={styles.card}>
      <OnboardingGlow size={200}>
        <Icon name="trophy" size={64} color="primary" />
      </OnboardingGlow>
      <Text variant="title" heading={2} align="center" latin>
        Welcome to Vondrel!
      </Text>
      <Text color="gray" align="center" latin style={styles.body}>
        {`Based on your imported history, you’ve already earned ${count} badges.\nLet’s see what you’ve unlocked.`}
      </Text>
      <Button pill label="Continue" onPress={onContinue} style={styles.button} />
    </View>
  );
}

function BadgeCard({ badge, isLeaving }: { badge: UnlockedBadge; isLeaving: boolean }) {
  const { style, opacity } = useCardEntrance(0.86, 420, 280);
  useEffect(() => {
    if (isLeaving) opacity.set(withTiming(0, { duration: FADE_OUT_MS }));
  }, [isLeaving, opacity]);

  return (
    <Animated.View style={[styles.card, style]}>
      <Text size={11} weight="800" color="primary" latin style={styles.eyebrow}>
        Badge Earned
      </Text>
      <OnboardingGlow size={140}>
        <IconTile icon={badge.icon || 'ribbon-outline'} size={84} iconSize={42} round />
      </OnboardingGlow>
      <Text variant="title" heading={2} align="center" latin>
        {badge.title}
      </Text>
      <Text color="gray" align="center" latin style={styles.body}>
        {badge.description}
      </Text>
    </Animated.View>
  );
}

const WIDTH = { width: '100%', maxWidth: 360 } as const;

const styles = StyleSheet.create({
  place: WIDTH,
  card: {
    ...WIDTH,
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.xl,
    borderWidth: 1,
    borderColor: darkColors.border,
    borderRadius: radius.lg,
    backgroundColor: darkColors.card,
  },
  eyebrow: { letterSpacing: 1.4, textTransform: 'uppercase' },
  body: { lineHeight: 20 },
  controls: {
    ...WIDTH,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginTop: spacing.lg,
  },
  control: { minWidth: 108 },
  button: { minWidth: 160, marginTop: spacing.lg },
});
