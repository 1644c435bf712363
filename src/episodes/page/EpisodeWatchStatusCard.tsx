import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import { DURATION } from '@/ui/motion/motion';
import { Text } from '@/ui/Text';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = {
  watched: boolean;
  hasFeedback: boolean;
  /** A mark is being written. */
  busy: boolean;
  canMarkWatched: boolean;
  onMarkWatched: () => void;
  onGiveFeedback: () => void;
};

const ENTER = FadeIn.duration(DURATION.base);
const EXIT = FadeOut.duration(DURATION.fast);

/** Marks the episode as watched; once it is, opens its rating. */
export function EpisodeWatchStatusCard({ watched, busy, canMarkWatched, ...props }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.card}>
      <Animated.View key={String(watched)} entering={ENTER} exiting={EXIT} style={styles.layer}>
        {watched ? (
          <>
            <View style={[styles.share, styles.badge]}>
              <Icon name="checkmark" color="onPrimary" />
              <Text size={15} weight="800" color="onPrimary">
                {t('episodeDetail.watched')}
              </Text>
            </View>
            <Button
              variant="outline"
              size="large"
              color="primary"
              label={t(
                props.hasFeedback ? 'episodeDetail.editRating' : 'episodeDetail.rateEpisode',
              )}
              disabled={busy}
              onPress={props.onGiveFeedback}
              style={[styles.share, styles.rate]}
              labelStyle={styles.label}
            />
          </>
        ) : (
          <Button
            size="large"
            icon="checkmark"
            label={t('episodeDetail.markWatched')}
            busy={busy}
            disabled={!canMarkWatched}
            haptic
            onPress={props.onMarkWatched}
            style={[styles.share, !canMarkWatched && styles.unavailable]}
            labelStyle={styles.label}
          />
        )}
      </Animated.View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { height: 52, marginBottom: 28 },
    layer: { ...StyleSheet.absoluteFill, flexDirection: 'row', gap: 10 },
    share: { flex: 1 },
    badge: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 6,
      borderRadius: radius.md,
      backgroundColor: colors.primary,
    },
    rate: { borderWidth: 1.5, borderColor: colors.primary },
    unavailable: { opacity: 0.4 },
    label: { fontSize: 15 },
  });
