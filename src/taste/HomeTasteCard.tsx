import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { Eyebrow } from './Eyebrow';
import { hideHomeTasteCard, type HomeTasteState } from './homeTaste';
import { MoodIcon } from './MoodIcon';
import { localizedMoodById, MOODS } from './vocabulary';
import { WantsToKnow } from './WantsToKnow';

const CENTRE_MOOD = 'funny';
const SPOTS = [
  { top: 0, start: 4 },
  { top: 8, end: 0 },
  { bottom: 8, start: 0 },
  { bottom: 0, end: 4 },
];

type Props = { state: HomeTasteState | null | undefined; style?: StyleProp<ViewStyle> };

/** Home's way into tonight's picks. The member can hide it. */
export function HomeTasteCard({ state, style }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  // Tied to one loaded state, so that the card returns once Preferences has switched it on again.
  const [hiddenState, setHiddenState] = useState<Props['state']>(null);
  const hide = useAction(hideHomeTasteCard, {
    tag: '[HomeTasteCard] hide failed:',
    optimistic() {
      setHiddenState(state);
      return () => setHiddenState(null);
    },
  });
  if (!state || state === hiddenState || hide.isBusy) return null;

  const isReady = state.phase === 'picks';
  return (
    <View style={[styles.frame, style]}>
      <PressableScale
        accessibilityRole="button"
        hitSlop={0}
        onPress={() => navigation.navigate('WhatToWatch')}
        style={[styles.card, isReady ? styles.compact : styles.large]}
      >
        {isReady ? (
          <PicksReady moodId={state.moodId} />
        ) : (
          <Invitation isGate={state.phase === 'gate'} />
        )}
      </PressableScale>
      <IconButton
        icon="close"
        label={t('taste.home.hide')}
        size={28}
        iconSize={16}
        onPress={() => hide.run()}
        style={[styles.hide, !isReady && styles.corner]}
      />
    </View>
  );
}

function PicksReady({ moodId }: Pick<HomeTasteState, 'moodId'>) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const eyebrow = [t('taste.home.tonight'), localizedMoodById(t, moodId)?.label].filter(Boolean);
  return (
    <>
      <MoodIcon mood={moodId} size={20} style={[styles.disc, styles.badge]} />
      <View style={styles.texts}>
        <Eyebrow numberOfLines={1}>{eyebrow.join(' · ')}</Eyebrow>
        <Text size={14.5} weight="700">
          {t('taste.home.ready')}
        </Text>
      </View>
    </>
  );
}

function Invitation({ isGate }: { isGate: boolean }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <>
      <View style={styles.texts}>
        <WantsToKnow size={17} />
        <Text size={12.5} color="gray">
          {t(isGate ? 'taste.home.gateSub' : 'taste.home.moodSub')}
        </Text>
        <View style={styles.pill}>
          <Text size={12.5} weight="800" color="onPrimary">
            {t(isGate ? 'taste.home.letsGo' : 'taste.home.setMood')}
          </Text>
        </View>
      </View>
      <MoodCluster />
    </>
  );
}

function MoodCluster() {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.cluster}>
      <MoodIcon
        mood={CENTRE_MOOD}
        size={26}
        color="onPrimary"
        style={[styles.disc, styles.centre]}
      />
      {MOODS.filter(({ id }) => id !== CENTRE_MOOD).map(({ id }, index) => (
        <MoodIcon
          key={id}
          mood={id}
          size={15}
          color="gray"
          style={[styles.disc, styles.satellite, SPOTS[index]]}
        />
      ))}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    frame: { justifyContent: 'center' },
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      borderWidth: 1,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    compact: { padding: spacing.md, paddingEnd: 44, borderColor: colors.border },
    large: { padding: spacing.lg, paddingEnd: 32, borderColor: colors.primary },
    texts: { flex: 1, gap: 3 },
    hide: { position: 'absolute', end: spacing.sm, opacity: 0.55 },
    corner: { top: spacing.xs, end: spacing.xs },
    pill: {
      alignSelf: 'flex-start',
      marginTop: spacing.sm,
      paddingHorizontal: spacing.lg,
      paddingVertical: spacing.sm,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
    cluster: {
      width: 96,
      height: 96,
      alignItems: 'center',
      justifyContent: 'center',
      pointerEvents: 'none',
    },
    disc: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
    badge: { width: 40, height: 40, backgroundColor: withAlpha(colors.primary, 0.14) },
    centre: { width: 46, height: 46, backgroundColor: colors.primary },
    satellite: { position: 'absolute', width: 26, height: 26, backgroundColor: colors.cardAlt },
  });
