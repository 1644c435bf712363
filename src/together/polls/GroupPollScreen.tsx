import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { usePresentTime } from '@/core/hooks/usePresentTime';
import { useRouteParams } from '@/core/navigation';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { useTranslation } from '@/i18n/useTranslation';
import { layout } from '@/together/layout';
import type { PollDetail } from '@/together/service/pollRules';
import { localizedPollEndsInLabel, localizedPollLeftStat } from '@/together/texts/timeTexts';
import { IconButton } from '@/ui/controls/IconButton';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { useBottomInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { closeSheetThen } from '@/ui/sheet/closeSheetThen';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { AddOptionSheet } from './AddOptionSheet';
import { PollBadge } from './PollBadge';
import { PollOptionRow, VOTE_FOOTER_HEIGHT, VoteFooter } from './PollOptionRow';
import { PollOutcome } from './PollOutcome';
import { PollUnavailable } from './PollUnavailable';
import { usePoll } from './usePoll';

declare global {
  interface RouteParams {
    GroupPoll: { pollId: string; groupId: string };
  }
}

export function GroupPollScreen() {
  const { t } = useTranslation();
  const { pollId, groupId } = useRouteParams('GroupPoll');
  const state = usePoll(pollId, groupId);
  const [sheet, setSheet] = useState<'menu' | 'search' | null>(null);
  const bottom = useBottomInset();
  const { load, isActive, isVoting } = state;
  const title = t('together.group.poll.detail.title');
  const closeSheet = () => setSheet(null);

  if (!load.data) return <PollUnavailable title={title} load={load} />;
  const { poll, group } = load.data;
  const ranked = [...poll.options].sort((a, b) => b.vote_count - a.vote_count);
  const myOption = poll.options.find(({ id }) => id === poll.myVote?.option_id);
  const addOption = {
    label: t('together.group.poll.detail.addOption'),
    onPress: () => setSheet('search'),
  };
  const paddingBottom = bottom + spacing.lg + (myOption ? VOTE_FOOTER_HEIGHT : 0);

  return (
    <Screen>
      <ScreenHeader title={title}>
        {state.mayManage && isActive && (
          <IconButton
            icon="ellipsis-vertical"
            label={t('together.group.poll.detail.more')}
            onPress={() => setSheet('menu')}
          />
        )}
      </ScreenHeader>
      <ScrollPage
        refreshing={load.isRefreshing}
        onRefresh={load.refresh}
        contentContainerStyle={[styles.page, { paddingBottom }]}
      >
        <PollSummary poll={poll} />
        {!isActive && <PollOutcome poll={poll} state={state} />}
        <View>
          <SectionHeader
            title={t('together.group.poll.detail.pollOptions')}
            action={state.mayAddOptions ? addOption : undefined}
          />
          <View role="radiogroup" aria-label={poll.question} style={layout.tightStack}>
            {ranked.map((option, index) => (
              <PollOptionRow
                key={option.id}
                option={option}
                rank={index + 1}
                isMine={option === myOption}
                disabled={!isActive || isVoting || option === myOption}
                onPress={() => state.vote(option.id)}
              />
            ))}
          </View>
        </View>
      </ScrollPage>
      {myOption && (
        <VoteFooter
          option={myOption}
          bottom={bottom}
          disabled={isVoting}
          onChange={isActive ? state.takeVoteBack : null}
        />
      )}

      <BottomSheet
        visible={sheet === 'menu'}
        label={t('together.group.poll.detail.more')}
        onClose={closeSheet}
      >
        <View style={styles.menu}>
          <OptionRow
            icon="stop-circle-outline"
            color="danger"
            label={t('together.group.poll.detail.endPoll')}
            onPress={() => closeSheetThen(closeSheet, state.endPoll)}
          />
          <OptionRow icon="close" label={t('lists.cancel')} onPress={closeSheet} />
        </View>
      </BottomSheet>
      <AddOptionSheet
        visible={sheet === 'search'}
        title={t('together.group.poll.detail.addOptionSheet')}
        group={group}
        isBusy={state.isBusy}
        onAdd={state.addOption}
        onClose={closeSheet}
      />
    </Screen>
  );
}

function PollSummary({ poll }: { poll: PollDetail }) {
  const { t } = useTranslation();
  const now = usePresentTime(MINUTE_MS);
  const isActive = poll.status === 'active';
  const name =
    poll.creator?.display_name || poll.creator?.username || t('together.group.poll.detail.someone');
  // A poll that was ended by hand keeps its later end time.
  const ended = t('together.group.poll.detail.ended');
  const stats = [
    [
      'people-outline',
      t('together.group.poll.detail.optionsCount', { count: poll.options.length }),
    ],
    ['cube-outline', t('together.group.poll.detail.votesCast', { count: poll.totalVotes })],
    ['time-outline', isActive ? localizedPollLeftStat(t, poll.ends_at, now) : ended],
  ] as const;

  return (
    <View style={layout.tightStack}>
      <View style={layout.row}>
        <Text variant="title" heading={2} style={layout.fill}>
          {poll.question}
        </Text>
        <PollBadge
          label={t(`together.group.poll.detail.${isActive ? 'active' : 'ended'}`)}
          tint={isActive ? 'primary' : 'gray'}
        />
      </View>
      {/* Separate texts: in Persian, a Latin name would pull the number after it out of place. */}
      <View style={styles.byline}>
        <Text color="gray">{t('together.group.poll.detail.createdBy', { name })}</Text>
        {isActive && !!poll.ends_at && (
          <Text color="gray">{` · ${localizedPollEndsInLabel(t, poll.ends_at, now)}`}</Text>
        )}
      </View>
      <Card style={styles.stats}>
        {stats.map(([icon, text]) => (
          <View key={icon} style={styles.stat}>
            <Icon name={icon} size={18} color="primary" />
            <Text variant="caption" align="center" numberOfLines={1}>
              {text}
            </Text>
          </View>
        ))}
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, paddingTop: spacing.sm },
  byline: { flexDirection: 'row', flexWrap: 'wrap' },
  stats: { flexDirection: 'row', marginTop: spacing.sm, paddingHorizontal: spacing.xs },
  stat: { flex: 1, alignItems: 'center', gap: 6 },
  menu: { paddingHorizontal: spacing.sm },
});
