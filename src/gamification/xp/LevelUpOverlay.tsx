import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import {
  CelebrationModal,
  CelebrationTurn,
  useCardEntrance,
} from '@/gamification/CelebrationModal';
import { Button } from '@/ui/controls/Button';
import { acceptPress } from '@/ui/controls/doubleTap';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { LevelUp } from './awardWatcher';
import { formatXp } from './xpRules';

type Props = LevelUp & { onDismiss: () => void };

/** Celebrates a new level until a tap anywhere. Like the level titles, it is always in English. */
export function LevelUpOverlay(card: Props) {
  return (
    <CelebrationTurn>
      <LevelUpModal {...card} />
    </CelebrationTurn>
  );
}

function LevelUpModal({ onDismiss, ...levelUp }: Props) {
  const [isClosing, setIsClosing] = useState(false);
  const close = () => setIsClosing(true);
  return (
    <CelebrationModal
      label="Level up"
      backdropColor="rgba(0,0,0,0.62)"
      onClose={close}
      isClosing={isClosing}
      onClosed={onDismiss}
    >
      <Pressable
        role="button"
        aria-label="Dismiss level up"
        onPress={(event) => acceptPress(event) && close()}
        style={StyleSheet.absoluteFill}
      />
      <LevelUpCard {...levelUp} onDismiss={close} />
    </CelebrationModal>
  );
}

function LevelUpCard({ level, title, totalXp, onDismiss }: Props) {
  const styles = useStyles(getStyles);
  const entrance = useCardEntrance(0.88, 380, 240);
  return (
    <Animated.View style={[styles.card, entrance.style]}>
      <View style={styles.texts}>
        <IconTile icon="arrow-up-circle" size={64} iconSize={36} round />
        <Text size={11} weight="800" color="primary" latin style={styles.kicker}>
          LEVEL UP
        </Text>
        <Text size={28} weight="800" heading={2} latin>{`Level ${level}`}</Text>
        <Text size={16} weight="700" align="center" latin>
          {title}
        </Text>
        <Text size={13} weight="600" color="gray" latin>{`${formatXp(totalXp)} XP total`}</Text>
      </View>
      <Button label="Continue" onPress={onDismiss} style={styles.button} />
    </Animated.View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    // Taps beside the button reach the backdrop.
    card: {
      width: '100%',
      maxWidth: 320,
      alignItems: 'center',
      gap: 20,
      padding: spacing.xl,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
      pointerEvents: 'box-none',
    },
    texts: { alignItems: 'center', gap: spacing.xs, pointerEvents: 'none' },
    kicker: { marginTop: spacing.md, letterSpacing: 1.4 },
    button: { minWidth: 140, minHeight: 44 },
  });
