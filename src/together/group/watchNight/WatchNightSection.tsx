import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { usePresentTime } from '@/core/hooks/usePresentTime';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { afterMove } from '@/together/group/groupView';
import { type GroupPage, alertAndRecheck } from '@/together/group/useGroupPage';
import { getSurfaces, layout } from '@/together/layout';
import type { GroupItem } from '@/together/service/groupRecords';
import { GroupError } from '@/together/service/groupRequests';
import { applyOptimisticCurrentlyWatching } from '@/together/service/itemMoves';
import {
  type WatchNightDetail,
  type RsvpStatus,
  applyOptimisticWatchNightStart,
  applyOptimisticWatchNightComplete,
  formatWatchNightWhen,
} from '@/together/service/watchNightRules';
import {
  createWatchNight,
  setWatchNightRsvp,
  startWatchNight,
  completeWatchNight,
} from '@/together/service/watchNights';
import { localizedRsvpOptions } from '@/together/texts/groupTexts';
import { localizedWatchNightCountdownLabel } from '@/together/texts/timeTexts';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { Card } from '@/ui/list/Card';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { useStyles } from '@/ui/theme/useStyles';

import { WatchNightScheduleSheet } from './WatchNightScheduleSheet';

/** The group's watch night, or for a manager the button that schedules one. */
export function WatchNightSection({ page }: { page: GroupPage }) {
  const actions = useWatchNightActions(page);
  const { watchNight, watchNightItem: item } = page;
  if (watchNight) return <WatchNightCard page={page} night={watchNight} actions={actions} />;
  const isFree = watchNight === null && page.upNextItems.length > 0;
  if (!page.canManage || !isFree || !item) return null;
  return <ScheduleButton page={page} item={item} />;
}

function ScheduleButton({ page, item }: { page: GroupPage; item: GroupItem }) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const [isSheetOpen, setSheetOpen] = useState(false);
  const onScheduleWatchNight = () => setSheetOpen(true);

  const onConfirmWatchNight = useAction(
    async ({ id, title }: GroupItem, moment: Date) => {
      await createWatchNight(page.group.id, {
        groupItemId: id,
        scheduledAt: moment.toISOString(),
        title,
      });
      setSheetOpen(false);
      await page.reload();
    },
    alertAndRecheck(page, 'watchNight'),
  );

  return (
    <View>
      <Button
        variant="outline"
        color="primary"
        icon="calendar-outline"
        label={t('together.group.watchNight.schedule')}
        busy={onConfirmWatchNight.isBusy}
        onPress={onScheduleWatchNight}
        style={surfaces.accent}
      />
      <WatchNightScheduleSheet
        visible={isSheetOpen}
        item={item}
        busy={onConfirmWatchNight.isBusy}
        onClose={() => setSheetOpen(false)}
        onConfirm={(moment) => void onConfirmWatchNight.run(item, moment)}
      />
    </View>
  );
}

/** Another manager may have been quicker, which is no failure. */
function ignoreAlreadyStarted(error: unknown) {
  const isStarted =
    error instanceof GroupError &&
    (error.key
      ? error.key === 'together.rpc.watchNightNotScheduled'
      : /already live|not scheduled|finished/i.test(error.raw));
  if (!isStarted) throw error;
}

function useWatchNightActions(page: GroupPage) {
  // Each tap is an action of its own: a second answer must not be dropped while the first is saved.
  const onWatchNightRsvp = useAction(
    (night: WatchNightDetail, status: RsvpStatus, _tappedAt: number) =>
      setWatchNightRsvp(night.id, status, night.myRsvp?.status as RsvpStatus),
    { ...alertAndRecheck(page, 'rsvp'), keyOf: (_night, _status, tappedAt) => tappedAt },
  );
  const onStartWatchNight = useAction(
    (night: WatchNightDetail) =>
      startWatchNight(night.id).catch((error) => {
        ignoreAlreadyStarted(error);
        return page.reload();
      }),
    {
      ...alertAndRecheck(page, 'watchNight', 'startWatchNight'),
      optimistic: (night) =>
        page.predict({
          ...afterMove(page, applyOptimisticCurrentlyWatching(page.items, night.group_item_id)),
          watchNight: applyOptimisticWatchNightStart(night),
        }),
    },
  );
  const onCompleteWatchNight = useAction(
    (night: WatchNightDetail) => completeWatchNight(night.id),
    {
      ...alertAndRecheck(page, 'watchNight'),
      optimistic: (night) =>
        page.predict({
          ...afterMove(page, applyOptimisticWatchNightComplete(page.items, night).items),
          watchNight: null,
        }),
    },
  );
  return { onWatchNightRsvp, onStartWatchNight, onCompleteWatchNight };
}

type CardProps = {
  page: GroupPage;
  night: WatchNightDetail;
  actions: ReturnType<typeof useWatchNightActions>;
};

function WatchNightCard({
  page,
  night,
  actions: { onWatchNightRsvp, onStartWatchNight, onCompleteWatchNight },
}: CardProps) {
  'use no memo'; // It shows local time, and the device's time zone can change.
  const { t } = useTranslation();
  const now = usePresentTime(30_000);
  const isLive = night.status === 'live';
  const when = [
    formatWatchNightWhen(night.scheduled_at),
    localizedWatchNightCountdownLabel(t, night.scheduled_at, now),
  ];
  return (
    <Card style={layout.stack}>
      <Text size={12.5} weight="800" color="primary" heading={2}>
        {t('together.group.watchNight.title')}
      </Text>
      <View style={layout.row}>
        <Poster uri={posterUrl(night.item?.poster_path, 'w185')} width={52} />
        <View style={layout.texts}>
          <Text variant="section" numberOfLines={2}>
            {night.item?.title || night.title || t('together.group.watchNight.title')}
          </Text>
          <Text size={12.5} color="gray">
            {when.filter(Boolean).join(' · ')}
          </Text>
          <Text size={12.5} color="gray">
            {t('together.group.watchNight.membersIn', { count: night.inCount })}
          </Text>
        </View>
      </View>
      {page.isActiveMember && (
        <View style={[layout.tightRow, styles.answers]}>
          {localizedRsvpOptions(t).map(({ key, label }) => {
            const selected = key === night.myRsvp?.status;
            return (
              <Chip
                key={key}
                height={38}
                label={label}
                selected={selected}
                onPress={() => !selected && void onWatchNightRsvp.run(night, key, Date.now())}
                style={styles.answer}
              />
            );
          })}
        </View>
      )}
      {page.canManage && (
        <Button
          label={t(`together.group.watchNight.${isLive ? 'complete' : 'startWatching'}`)}
          // "Complete" takes this place at once, where a double tap would land on it.
          disabled={onStartWatchNight.isBusy}
          onPress={() => void (isLive ? onCompleteWatchNight : onStartWatchNight).run(night)}
        />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  answers: { flexWrap: 'wrap' },
  // Equal widths would cut the longest answer off on a narrow screen.
  answer: { flexGrow: 1 },
});
