import { useNavigation } from '@react-navigation/native';
import { View, StyleSheet } from 'react-native';

import { episodeCode } from '@/catalog/episodeKeys';
import { posterUrl } from '@/catalog/images';
import { usePresentTime } from '@/core/hooks/usePresentTime';
import { useTranslation } from '@/i18n/useTranslation';
import { GroupTvEpisodes } from '@/together/group/episodes/GroupTvEpisodes';
import { withOwnProgress } from '@/together/group/groupView';
import type { GroupFeedback } from '@/together/group/useGroupFeedback';
import type { GroupPage } from '@/together/group/useGroupPage';
import type { ItemMoves } from '@/together/group/useItemMoves';
import { WatchNightSection } from '@/together/group/watchNight/WatchNightSection';
import { getSurfaces, layout } from '@/together/layout';
import type { GroupItem } from '@/together/service/groupRecords';
import { groupSearchMode } from '@/together/service/groupRules';
import type { GroupItemProgress } from '@/together/service/itemProgress';
import { isPollOver, type PollDetail } from '@/together/service/pollRules';
import { localizedSuggestLabel, localizedMemberName } from '@/together/texts/groupTexts';
import { localizedPollEndsInLabel } from '@/together/texts/timeTexts';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Card } from '@/ui/list/Card';
import { Poster } from '@/ui/pictures/Poster';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { type ThemePalette, spacing, radius } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { ActivityList } from './ActivityTab';
import { PosterStrip } from './PosterStrip';
import type { Spoilers } from './spoilers';

type Props = {
  page: GroupPage;
  moves: ItemMoves;
  feedback: GroupFeedback;
  spoilers: Spoilers;
  onSelectTab: (tab: 'feedbacks' | 'watchlist') => void;
  onSuggest: () => void;
};

/** Everything that the group is doing now. */
export function OverviewTab({ page, moves, feedback, spoilers, onSelectTab, onSuggest }: Props) {
  const { t } = useTranslation();
  const { currentItem, poll, upNextItems, suggestedItems, canManage, missingParts } = page;
  const hasItems = !missingParts.includes('items');
  const suggest = {
    label: localizedSuggestLabel(t, groupSearchMode(page.group)),
    onPress: onSuggest,
  };
  return (
    <>
      {currentItem && (
        <View>
          <SectionHeader
            title={t('together.group.overview.currentlyWatching')}
            action={{
              label: t('together.group.overview.feedbacksLink'),
              onPress: () => onSelectTab('feedbacks'),
            }}
          />
          <CurrentTitleCard page={page} item={currentItem} feedback={feedback} />
        </View>
      )}
      {hasItems && !currentItem && poll !== undefined && poll?.status !== 'active' && (
        <ReadyCard page={page} onSuggest={onSuggest} />
      )}
      {poll && <PollCard poll={poll} />}
      <WatchNightSection page={page} />
      {upNextItems.length > 0 && (
        <View>
          <SectionHeader
            title={t('together.group.overview.upNext')}
            action={{
              label: t('together.group.overview.seeAll'),
              onPress: () => onSelectTab('watchlist'),
            }}
          />
          <PosterStrip
            numbered
            items={upNextItems}
            canRemove={() => canManage}
            onRemove={moves.onRemoveFromUpNext}
          />
        </View>
      )}
      {hasItems && (
        <View>
          <SectionHeader
            title={t('together.group.overview.groupPicks')}
            action={page.isActiveMember ? suggest : undefined}
          />
          {suggestedItems.length ? (
            <PosterStrip
              items={suggestedItems}
              onPress={canManage ? moves.onPickAction : undefined}
              canRemove={(item) => page.removablePicks.includes(item)}
              onRemove={moves.onRemoveOwnSuggestion}
            />
          ) : (
            <Text color="gray">{t('together.group.overview.noSuggestions')}</Text>
          )}
        </View>
      )}
      {!missingParts.includes('activity') && (
        <View>
          <SectionHeader title={t('together.group.overview.recentActivity')} />
          <ActivityList page={page} entries={page.activity.slice(0, 5)} spoilers={spoilers} />
        </View>
      )}
    </>
  );
}

type CurrentProps = Pick<Props, 'page' | 'feedback'> & { item: GroupItem };

function CurrentTitleCard({ page, item, feedback }: CurrentProps) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const { isWatched } = page;
  return (
    <Card style={layout.stack}>
      <View style={layout.row}>
        <Poster uri={posterUrl(item.poster_path, 'w185')} width={64} />
        <View style={[layout.fill, layout.tightStack]}>
          <Text variant="section" numberOfLines={2}>
            {item.title}
          </Text>
          <Text size={12.5} color="gray">
            {t('together.group.overview.watchedProgress', {
              watched: page.watchedCount,
              total: page.memberTotal,
            })}
          </Text>
          <ProgressBar progress={page.watchedPercent / 100} height={5} />
        </View>
      </View>
      <View style={layout.tightStack}>
        {page.activeMembers.slice(0, 5).map((member) => (
          <View key={member.user_id} accessible style={layout.row}>
            <Text numberOfLines={1} style={layout.fill}>
              {localizedMemberName(t, member.profile)}
            </Text>
            <ProgressMark progress={page.progressByUser.get(member.user_id)} />
          </View>
        ))}
      </View>
      {page.isActiveMember && item.media_type !== 'tv' && (
        <Button
          variant={isWatched ? 'outline' : 'primary'}
          color={isWatched ? 'primary' : undefined}
          label={t(`together.group.overview.${isWatched ? 'markUnwatched' : 'markWatch'}`)}
          onPress={feedback.onToggleWatched}
          style={surfaces.accent}
        />
      )}
      {page.isActiveMember && item.media_type === 'tv' && (
        <GroupTvEpisodes
          key={item.id}
          item={item}
          isWatchedInGroup={page.progressItemId === item.id ? isWatched : undefined}
          onOpenFeedback={feedback.openEpisodeFeedback}
          onFailed={() => void page.reload()}
          onProgress={(own) => page.update((shown) => ({ progress: withOwnProgress(shown, own) }))}
        />
      )}
    </Card>
  );
}

function ProgressMark({ progress }: { progress: GroupItemProgress | undefined }) {
  const { t } = useTranslation();
  const { watched, season_number: season, episode_number: episode } = progress ?? {};
  const code = !watched && season ? episodeCode(season, episode ?? 0) : null;
  return (
    <Text
      size={12.5}
      weight="700"
      color={watched ? 'primary' : 'gray'}
      {...(!code && {
        role: 'img',
        'aria-label': t(`together.group.members.${watched ? 'watched' : 'notWatched'}`),
      })}
    >
      {code ?? (watched ? '✓' : '○')}
    </Text>
  );
}

function ReadyCard({ page, onSuggest }: Pick<Props, 'page' | 'onSuggest'>) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <Card style={layout.stack}>
      <Text variant="section" heading={2}>
        {t('together.group.overview.emptyReady.title')}
      </Text>
      <Text color="gray">{t('together.group.overview.emptyReady.body')}</Text>
      {page.isActiveMember && (
        <View style={layout.tightRow}>
          <Button
            label={t('together.group.overview.add')}
            onPress={onSuggest}
            style={layout.fill}
          />
          {page.canPoll && (
            <Button
              variant="outline"
              label={t('together.group.menu.createPoll')}
              onPress={() => navigation.navigate('CreatePoll', { groupId: page.group.id })}
              style={layout.fill}
            />
          )}
        </View>
      )}
    </Card>
  );
}

const POLL_POSTERS = 3;

function PollCard({ poll }: { poll: PollDetail }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const now = usePresentTime(30_000);
  const { options } = poll;
  const isOpen = poll.status === 'active' && !isPollOver(poll, now);
  const facts = t('together.group.overview.pollMeta', {
    count: poll.totalVotes,
    options: options.length,
    votes: poll.totalVotes,
  });
  // One that was ended by hand may have had time left.
  const end = isOpen
    ? poll.ends_at && localizedPollEndsInLabel(t, poll.ends_at, now)
    : t('together.group.poll.detail.ended');
  return (
    <View>
      <SectionHeader title={t('together.group.overview.polls')} />
      <PressableScale
        accessibilityRole="button"
        scaleTo={0.98}
        onPress={() =>
          navigation.navigate('GroupPoll', { pollId: poll.id, groupId: poll.group_id })
        }
      >
        <Card style={layout.stack}>
          <View>
            <Text variant="section" numberOfLines={2}>
              {poll.question}
            </Text>
            <Text size={12.5} color="gray">
              {end ? `${facts} · ${end}` : facts}
            </Text>
          </View>
          <View style={layout.tightRow}>
            {options.slice(0, POLL_POSTERS).map((option) => (
              <Poster
                key={option.id}
                uri={posterUrl(option.item?.poster_path, 'w185')}
                width={64}
              />
            ))}
            {options.length > POLL_POSTERS && (
              <View style={styles.moreOptions}>
                <Text variant="caption" color="gray" align="center">
                  {t('together.group.overview.viewAll', { count: options.length - POLL_POSTERS })}
                </Text>
              </View>
            )}
          </View>
          {poll.result.tie && !isOpen && (
            <Text weight="800" color="primary">
              {t('together.group.poll.detail.itsATie')}
            </Text>
          )}
          {isOpen && (
            <View style={styles.vote}>
              <Text weight="800" color="onPrimary" align="center">
                {t('together.group.overview.voteNow')}
              </Text>
            </View>
          )}
        </Card>
      </PressableScale>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    moreOptions: {
      width: 64,
      height: 96,
      justifyContent: 'center',
      padding: spacing.sm,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.sm,
    },
    vote: { padding: spacing.md, borderRadius: radius.md, backgroundColor: colors.primary },
  });
