import { View, StyleSheet } from 'react-native';

import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { ACTIVITY_PAGE } from '@/together/group/groupView';
import { type GroupPage, alertOnError } from '@/together/group/useGroupPage';
import { layout } from '@/together/layout';
import { getGroupActivity, type GroupActivityEntry } from '@/together/service/activity';
import { localizedActivityDisplay } from '@/together/texts/activityTexts';
import { localizedRelativeTimeLabel } from '@/together/texts/timeTexts';
import { Button } from '@/ui/controls/Button';
import { Avatar } from '@/ui/pictures/Avatar';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { type Spoilers, RevealLink } from './spoilers';

type Props = { page: GroupPage; spoilers: Spoilers };

/** The group's log, a page at a time. */
export function ActivityTab({ page, spoilers }: Props) {
  const { t } = useTranslation();
  const onLoadMoreActivity = useAction(
    () => getGroupActivity(page.group.id, { limit: ACTIVITY_PAGE, offset: page.activity.length }),
    {
      ...alertOnError('activity', 'loadMore'),
      onSuccess: (entries) =>
        page.update(({ activity = [] }) => ({
          activity: [
            ...activity,
            ...entries.filter(({ id }) => !activity.some((held) => held.id === id)),
          ],
          hasMoreActivity: entries.length >= ACTIVITY_PAGE,
        })),
    },
  );
  return (
    <>
      <ActivityList page={page} entries={page.activity} spoilers={spoilers} />
      {page.hasMoreActivity && (
        <Button
          variant="outline"
          label={t('together.group.activity.loadMore')}
          busy={onLoadMoreActivity.isBusy}
          onPress={() => void onLoadMoreActivity.run()}
        />
      )}
    </>
  );
}

export function ActivityList({ entries, ...row }: Props & { entries: GroupActivityEntry[] }) {
  const { t } = useTranslation();
  return (
    <View style={styles.list}>
      {!entries.length && <Text color="gray">{t('together.group.overview.noActivity')}</Text>}
      {entries.map((entry) => (
        <ActivityRow key={entry.id} entry={entry} {...row} />
      ))}
    </View>
  );
}

function ActivityRow({ entry, page, spoilers }: Props & { entry: GroupActivityEntry }) {
  const { t } = useTranslation();
  const { spoilerProtection, viewerId: myUserId, watchedItemIds } = page;
  const { text, fullText, spoilerHidden } = localizedActivityDisplay(t, entry, {
    spoilerProtection,
    myUserId,
    watchedItemIds,
  });
  const now = useMinuteSince(entry.created_at);
  const isCovered = spoilerHidden && !spoilers.revealedIds.includes(entry.id);
  return (
    <View accessible={!isCovered} style={layout.row}>
      <Avatar uri={entry.profile?.avatar_url} size={32} />
      <View style={layout.texts}>
        <Text numberOfLines={4}>{isCovered ? text : fullText}</Text>
        {isCovered ? (
          <RevealLink about={text} onPress={() => spoilers.onReveal(entry.id)} />
        ) : (
          <Text variant="caption" color="gray">
            {localizedRelativeTimeLabel(t, entry.created_at, now)}
          </Text>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ list: { gap: spacing.lg } });
