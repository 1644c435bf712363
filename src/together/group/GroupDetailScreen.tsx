import { useNavigation } from '@react-navigation/native';
import { useState, useEffectEvent, useEffect } from 'react';
import { View, StyleSheet } from 'react-native';

import { useRouteParams } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { AddTitleSheet } from '@/together/AddTitleSheet';
import { ActivityTab } from '@/together/group/tabs/ActivityTab';
import { FeedbacksTab } from '@/together/group/tabs/FeedbacksTab';
import { MembersTab } from '@/together/group/tabs/MembersTab';
import { OverviewTab } from '@/together/group/tabs/OverviewTab';
import { WatchlistTab } from '@/together/group/tabs/WatchlistTab';
import { normalizeInviteCode } from '@/together/invites/inviteCode';
import { type Invite, InviteSheet } from '@/together/invites/InviteSheet';
import { createInvite, inviteUrl } from '@/together/service/invites';
import { GROUP_TAB_KEYS, type GroupTabKey, localizedGroupTab } from '@/together/texts/groupTexts';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { ScrollPage } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { ErrorState } from '@/ui/states/ErrorState';
import { useToast } from '@/ui/states/useToast';
import { radius, spacing } from '@/ui/theme/theme';

import { GroupHeader } from './GroupHeader';
import { GroupMenu } from './GroupMenu';
import { useGroupFeedback } from './useGroupFeedback';
import { useGroupPage, type GroupPage, alertOnError } from './useGroupPage';
import { useItemMoves } from './useItemMoves';

declare global {
  interface RouteParams {
    GroupDetail: {
      groupId: string;
      /** Set by the screens that return here; each is cleared once it was acted on. */
      pollCreated?: boolean;
      reopenInvite?: boolean;
      inviteCode?: string;
      inviteUrl?: string;
    };
  }
}

/** One group: its header, five tabs and every action on it. */
export function GroupDetailScreen() {
  const { groupId } = useRouteParams('GroupDetail');
  // A notification can point the open page at another group; nothing may carry over to it.
  return <GroupLoader key={groupId} groupId={groupId} />;
}

function GroupLoader({ groupId }: { groupId: string }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { page, load } = useGroupPage(groupId);

  if (page) return <GroupContent page={page} load={load} />;
  return load.isLoading ? (
    <Screen style={styles.placeholder}>
      {[44, 88, 32, 120].map((height) => (
        <Skeleton key={height} height={height} borderRadius={radius.md} />
      ))}
    </Screen>
  ) : (
    <Screen style={styles.failure}>
      <ErrorState
        title={load.error ?? t('together.group.errors.notFound')}
        message=""
        retryLabel={t('together.group.header.goBack')}
        onRetry={() => navigation.goBack()}
      />
    </Screen>
  );
}

/** The part without which a tab has nothing to show. The overview shows what there is. */
const TAB_PARTS = {
  overview: null,
  feedbacks: 'items',
  watchlist: 'items',
  activity: 'activity',
  members: 'members',
} as const;

type ContentProps = Pick<ReturnType<typeof useGroupPage>, 'load'> & { page: GroupPage };

function GroupContent({ page, load }: ContentProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const params = useRouteParams('GroupDetail');
  const { toast, showToast } = useToast();
  const [activeTab, setActiveTab] = useState<GroupTabKey>('overview');
  const [isSuggesting, setSuggesting] = useState(false);
  const [invite, setInvite] = useState<Invite | null>(null);
  const [revealedIds, setRevealedIds] = useState<string[]>([]);
  const moves = useItemMoves(page);
  const feedback = useGroupFeedback(page, activeTab === 'feedbacks');
  const spoilers = { revealedIds, onReveal: (id: string) => setRevealedIds([...revealedIds, id]) };
  const onSuggest = () => setSuggesting(true);
  const { missingParts } = page;
  const isTabMissing = missingParts.some((part) => part === TAB_PARTS[activeTab]);
  const shownTab = isTabMissing ? null : activeTab;

  const openInvite = useAction(() => createInvite(page.group.id), {
    ...alertOnError('invite'),
    onSuccess: ({ invite_code: code }) => setInvite({ code, url: inviteUrl(code) }),
  });

  const returnedCode = params.reopenInvite && normalizeInviteCode(params.inviteCode);
  const returnedInvite = returnedCode
    ? { code: returnedCode, url: params.inviteUrl || inviteUrl(returnedCode) }
    : null;
  function closeInvite() {
    setInvite(null);
    navigation.setParams({ reopenInvite: undefined, inviteCode: undefined, inviteUrl: undefined });
  }

  const confirmPoll = useEffectEvent(() => {
    showToast(t('together.group.toasts.pollCreated'), { duration: 1800 });
    navigation.setParams({ pollCreated: undefined });
  });
  useEffect(() => {
    if (params.pollCreated) confirmPoll();
  }, [params.pollCreated]);

  function refresh() {
    void load.refresh();
    if (activeTab === 'feedbacks') void feedback.itemFeedback.reload();
  }

  return (
    <Screen edgeToEdge>
      <ScrollPage
        inset={0}
        showsVerticalScrollIndicator={false}
        refreshing={load.isRefreshing}
        onRefresh={refresh}
      >
        <GroupHeader
          page={page}
          isInviting={openInvite.isBusy}
          onInvite={() => void openInvite.run()}
        >
          <GroupMenu page={page} onManageMembers={() => setActiveTab('members')} />
        </GroupHeader>
        <SegmentedBar
          variant="underline"
          scrolls
          height={42}
          label={t('together.group.header.sectionsAria')}
          segments={GROUP_TAB_KEYS.map((key) => ({ key, label: localizedGroupTab(t, key) }))}
          value={activeTab}
          onChange={setActiveTab}
        />
        {(load.error !== null || missingParts.length > 0) && (
          <ErrorState
            inline
            message={load.error || t('together.group.errors.loadGroup')}
            onRetry={refresh}
            style={styles.staleNote}
          />
        )}
        <View style={styles.body}>
          {shownTab === 'overview' && (
            <OverviewTab
              page={page}
              moves={moves}
              feedback={feedback}
              spoilers={spoilers}
              onSelectTab={setActiveTab}
              onSuggest={onSuggest}
            />
          )}
          {shownTab === 'feedbacks' && (
            <FeedbacksTab page={page} load={feedback.itemFeedback} spoilers={spoilers} />
          )}
          {shownTab === 'watchlist' && (
            <WatchlistTab page={page} moves={moves} onSuggest={onSuggest} />
          )}
          {shownTab === 'activity' && <ActivityTab page={page} spoilers={spoilers} />}
          {shownTab === 'members' && <MembersTab page={page} />}
        </View>
      </ScrollPage>
      <InviteSheet group={page.group} invite={invite ?? returnedInvite} onClose={closeInvite} />
      <AddTitleSheet
        visible={isSuggesting}
        title={t('together.group.suggest.title')}
        group={page.group}
        items={page.items}
        onFailed={page.reload}
        onClose={() => setSuggesting(false)}
      />
      {feedback.sheet}
      {toast}
    </Screen>
  );
}

const styles = StyleSheet.create({
  placeholder: { gap: spacing.lg, paddingHorizontal: spacing.lg },
  failure: { justifyContent: 'center' },
  staleNote: { paddingTop: spacing.md, paddingBottom: 0 },
  body: { gap: spacing.xl, padding: spacing.lg },
});
