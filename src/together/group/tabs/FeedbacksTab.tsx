import { View, StyleSheet } from 'react-native';

import { episodeCode } from '@/catalog/episodeKeys';
import { localizedEpisodeEmotions } from '@/feedback/emotions';
import { useTranslation } from '@/i18n/useTranslation';
import type { GroupFeedback } from '@/together/group/useGroupFeedback';
import type { GroupPage } from '@/together/group/useGroupPage';
import { layout, getSurfaces } from '@/together/layout';
import type { GroupItemFeedback } from '@/together/service/itemProgress';
import { localizedMemberName } from '@/together/texts/groupTexts';
import { useInSteps } from '@/ui/list/useInSteps';
import { Avatar } from '@/ui/pictures/Avatar';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { type Spoilers, RevealLink } from './spoilers';

type Props = { page: GroupPage; load: GroupFeedback['itemFeedback']; spoilers: Spoilers };

/** What the members said about the current title and its episodes. */
export function FeedbacksTab({ page, load, spoilers }: Props) {
  const { t } = useTranslation();
  const rows = load.data;
  const shown = useInSteps(rows ?? []);
  const item = page.currentItem;
  if (!item) return <Text color="gray">{t('together.group.overview.nothingWatching')}</Text>;
  if (page.isOutsider) return <Text color="gray">{t('together.group.alerts.membersOnly')}</Text>;
  if (!rows) {
    return load.error === null ? (
      <Spinner />
    ) : (
      <ErrorState message={load.error} onRetry={load.reload} />
    );
  }
  if (!rows.length) {
    return (
      <Text color="gray">
        {t(`together.group.feedbacks.${item.media_type === 'tv' ? 'emptyTv' : 'emptyMovie'}`)}
      </Text>
    );
  }
  return (
    <View style={layout.tightStack}>
      {shown.map((row) => (
        <FeedbackRow
          key={row.activity_id}
          row={row}
          isCovered={
            page.spoilerProtection &&
            row.contains_spoilers &&
            !spoilers.revealedIds.includes(row.activity_id)
          }
          onReveal={() => spoilers.onReveal(row.activity_id)}
        />
      ))}
    </View>
  );
}

type RowProps = { row: GroupItemFeedback; isCovered: boolean; onReveal: () => void };

function FeedbackRow({ row, isCovered, onReveal }: RowProps) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const name = localizedMemberName(t, row);
  const comment = row.comment?.trim();
  const known = localizedEpisodeEmotions(t);
  const emotions = row.emotions?.map(
    (key) => known.find((emotion) => emotion.key === key) ?? { emoji: key, label: key },
  );
  return (
    <View style={[surfaces.tile, styles.card]}>
      <Avatar uri={row.avatar_url} size={34} />
      <View style={layout.texts}>
        <Text weight="800" numberOfLines={1}>
          {name}
          {row.season_number > 0 && (
            <Text color="gray">{` · ${episodeCode(row.season_number, row.episode_number ?? 0)}`}</Text>
          )}
        </Text>
        {isCovered ? (
          <>
            <Text color="gray">{t('together.group.feedbacks.containsSpoilers')}</Text>
            <RevealLink about={name} onPress={onReveal} />
          </>
        ) : (
          <>
            {row.rating != null && <Text weight="800" color="primary">{`${row.rating}/10`}</Text>}
            {!!emotions?.length && (
              <Text
                role="img"
                aria-label={emotions.map(({ label }) => label).join(t('common.listSeparator'))}
                size={16}
                numberOfLines={2}
              >
                {emotions.map(({ emoji }) => emoji).join(' ')}
              </Text>
            )}
            {!!comment && <Text>{comment}</Text>}
          </>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ card: { flexDirection: 'row', gap: spacing.md } });
