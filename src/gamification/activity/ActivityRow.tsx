import { StyleSheet, View } from 'react-native';

import { epCode } from '@/catalog/episodeKeys';
import { posterUrl } from '@/catalog/images';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import type { AppNavigation } from '@/core/navigation';
import { localizedActivityTimeLabel } from '@/i18n/dateLabels';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useLineLimit } from '@/ui/largeText';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import type { ActivityEntry } from './activityGroups';
import { activityConfig, activityTint, activityTypeLabel } from './activityTypes';

/** Opens the page of an entry's title. */
export function openActivity(navigation: AppNavigation, entry: ActivityEntry): void {
  const { watchlist_id, tmdb_id, media_type, title, poster_path } = entry;
  navigation.navigate('ShowDetail', {
    item: { id: watchlist_id ?? undefined, tmdb_id, media_type, title, poster_path },
  });
}

function subLine(t: Translate, log: ActivityEntry): string {
  if (log.rating != null) return `${log.rating}/10`;
  return (
    epCode(log.season, log.episode) ||
    log.episode_name ||
    t(log.media_type === 'movie' ? 'home.movie' : 'home.tvShow')
  );
}

type Props = { log: ActivityEntry; onPress: (log: ActivityEntry) => void; bordered?: boolean };

export function ActivityRow({ log, onPress, bordered = true }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const tint = activityTint(log.type, colors);
  const now = useMinuteSince(log.at);
  return (
    <PressableScale
      accessibilityRole="button"
      hitSlop={0}
      onPress={() => onPress(log)}
      style={[styles.row, { borderColor: bordered ? colors.border : 'transparent' }]}
    >
      <Poster uri={posterUrl(log.poster_path, 'w185')} width={44} height={44} fallback={null} />
      <View style={styles.texts}>
        <Text size={14} weight="700" numberOfLines={useLineLimit()}>
          {log.title}
        </Text>
        <Text variant="caption" color="gray" numberOfLines={1}>
          {subLine(t, log)}
        </Text>
      </View>
      <View style={styles.end}>
        <View style={styles.type}>
          <Icon name={activityConfig(log.type).icon} size={14} color={tint} />
          <Text variant="caption" weight="700" color={tint} numberOfLines={1} style={styles.label}>
            {activityTypeLabel(t, log.type)}
          </Text>
        </View>
        <Text size={11} color="gray" numberOfLines={1}>
          {localizedActivityTimeLabel(t, log.at, now)}
        </Text>
      </View>
      <Icon name={CHEVRON_FORWARD} size={16} color="gray" />
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingVertical: 10,
    borderBottomWidth: 1,
  },
  texts: { flex: 1, gap: 3, marginStart: spacing.xs },
  end: { alignItems: 'flex-end', gap: 3, maxWidth: '45%' },
  type: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, maxWidth: '100%' },
  label: { flexShrink: 1 },
});
