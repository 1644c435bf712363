import { StyleSheet, View } from 'react-native';

import { episodeCode } from '@/catalog/episodeKeys';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { touchSlop } from '@/ui/controls/controlLayout';
import { useTextWidth } from '@/ui/largeText';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { NextEpisode } from './episodeContent';

export const NEXT_BAR_HEIGHT = 62;
const BUTTON_HEIGHT = 34;
/** Keeps the episode's code in view beside a long button, whose label takes two lines instead. */
const CODE_WIDTH = 68;

type Props = { next: NextEpisode; bottom: number; onPress: () => void };

/** Floats over the page and leads to the following episode. */
export function NextEpisodeBar({ next: { seasonNumber, episode }, bottom, onPress }: Props) {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const code = episodeCode(seasonNumber, episode.episode_number);
  const name = localizedEpisodeName(episode.name, { language });
  const minWidth = useTextWidth(CODE_WIDTH);
  return (
    <Card style={[styles.bar, { bottom }]}>
      <View accessible style={[styles.texts, { minWidth }]}>
        <Text variant="caption" weight="800" color="primary" numberOfLines={1}>
          {t('episodeDetail.upNext')}
        </Text>
        <Text weight="700" numberOfLines={1}>
          {name ? `${code}  ·  ${name}` : code}
        </Text>
      </View>
      <Button
        variant="outline"
        size="small"
        pill
        icon="play"
        color="primary"
        label={t('episodeDetail.viewNextEpisode')}
        hitSlop={touchSlop(BUTTON_HEIGHT)}
        onPress={onPress}
        style={styles.button}
      />
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    bar: {
      position: 'absolute',
      start: spacing.lg,
      end: spacing.lg,
      minHeight: NEXT_BAR_HEIGHT,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: 14,
      paddingVertical: 0,
      borderColor: colors.primary,
    },
    texts: { flex: 1, gap: 2 },
    button: { flexShrink: 1, minHeight: BUTTON_HEIGHT, borderColor: colors.primary },
  });
