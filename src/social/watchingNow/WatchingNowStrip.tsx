import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { createUserValue } from '@/core/account/userValue';
import { unwrap } from '@/core/backend/result';
import { usePresentTime } from '@/core/hooks/usePresentTime';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import {
  groupWatchingNow,
  pruneFinishedWatchingNow,
  WATCHING_NOW_REFRESH_MS,
  WATCHING_NOW_SEE_ALL_MIN,
  WATCHING_NOW_STRIP_MAX,
  WATCHING_NOW_TICK_MS,
  type WatchingNowViewer,
} from '@/playback/watchingNow/watchingNow';
import { getWatchingNow } from '@/social/feed/feedService';
import { touchSlop } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Rail } from '@/ui/list/Rail';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { closeSheetThen } from '@/ui/sheet/closeSheetThen';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { Pill, WatchingNowCard, type WatchingNowTaps, WatchingNowRow } from './WatchingNowGroups';

/** The last viewers read, so that a new strip shows them at once; undefined until a read has ended. */
const lastViewers = createUserValue<WatchingNowViewer[] | undefined>(undefined);
const remember = (viewers = lastViewers.get() ?? []) => lastViewers.set(viewers);

function useWatchingNow() {
  const isFocused = useIsFocused();
  const [initial] = useState(lastViewers.get);
  const { data, isLoading, reload } = useFocusLoad(async () => unwrap(await getWatchingNow()), {
    tag: '[feed] watching now:',
    initial,
    onLoad: (viewers) => remember(viewers),
    onError: () => remember(),
  });
  const [isFirstRead, setFirstRead] = useState(!initial);
  if (isFirstRead && !isLoading) setFirstRead(false);

  useEffect(() => {
    if (!isFocused) return;
    const timer = setInterval(reload, WATCHING_NOW_REFRESH_MS);
    return () => clearInterval(timer);
  }, [isFocused, reload]);

  const now = usePresentTime(WATCHING_NOW_TICK_MS, isFocused);
  return {
    groups: pruneFinishedWatchingNow(groupWatchingNow(data ?? [], now), now),
    now,
    isFirstRead,
  };
}

/** Who is playing something at this moment; takes no room when nobody is. */
export function WatchingNowStrip(taps: WatchingNowTaps) {
  const { t } = useTranslation();
  const { groups, now, isFirstRead } = useWatchingNow();
  const [isSheetOpen, setSheetOpen] = useState(false);
  const closeSheet = () => setSheetOpen(false);
  const [first] = groups;
  if (isFirstRead) return <WatchingNowSkeleton />;
  if (!first) return null;

  return (
    <Card style={styles.card}>
      <View style={styles.header}>
        <Icon name="radio" size={16} color="primary" />
        <Text heading={2} size={13.5} weight="800" style={styles.heading}>
          {t('watchingNow.heading')}
        </Text>
        <Pill text="Live" />
        {groups.length >= WATCHING_NOW_SEE_ALL_MIN && (
          <PressableScale
            accessibilityRole="button"
            accessibilityHint={t('watchingNow.seeEveryone')}
            hitSlop={touchSlop(16)}
            onPress={() => setSheetOpen(true)}
            outerStyle={styles.end}
            style={styles.seeAll}
          >
            <Text size={12.5} weight="800" color="primary">
              {t('watchingNow.seeAll')}
            </Text>
            <Icon name={CHEVRON_FORWARD} size={14} color="primary" />
          </PressableScale>
        )}
      </View>
      {groups.length === 1 ? (
        <WatchingNowRow solo group={first} now={now} {...taps} />
      ) : (
        <Rail gap={spacing.sm} inset={spacing.md} directionalLockEnabled style={styles.rail}>
          {groups.slice(0, WATCHING_NOW_STRIP_MAX).map((group) => (
            <WatchingNowCard key={group.key} group={group} now={now} {...taps} />
          ))}
        </Rail>
      )}
      <BottomSheet
        visible={isSheetOpen}
        label={t('watchingNow.heading')}
        share={0.72}
        onClose={closeSheet}
      >
        <SheetHeader
          title={`Watching now · ${groups.length}`}
          closeLabel={t('watchingNow.close')}
          onClose={closeSheet}
        />
        <ScrollView contentContainerStyle={styles.sheet}>
          {groups.map((group) => (
            <WatchingNowRow
              key={group.key}
              group={group}
              now={now}
              onPressTitle={() => closeSheetThen(closeSheet, () => taps.onPressTitle(group))}
              onPressUser={(viewer) => closeSheetThen(closeSheet, () => taps.onPressUser(viewer))}
            />
          ))}
        </ScrollView>
      </BottomSheet>
    </Card>
  );
}

function WatchingNowSkeleton() {
  return (
    <Card style={styles.card}>
      <Skeleton width={150} />
      <Skeleton height={48} />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md, marginBottom: spacing.sm, padding: spacing.md },
  header: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  heading: { flexShrink: 1 },
  end: { marginStart: 'auto' },
  seeAll: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  rail: { marginHorizontal: -spacing.md },
  sheet: { paddingHorizontal: 20 },
});
