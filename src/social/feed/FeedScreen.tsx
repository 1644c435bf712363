/*
 * Shows two feeds under one segmented bar and opens the member or title page when something on a
 * card is pressed. `useFeed` holds the chosen tab, the posts, the follows and the viewer; the
 * screen only turns them into list entries, a header and a placeholder. Changes made on a card go
 * back through `changePost` and `removePost`, so that state stays the single source. Insights
 * travel in the same timeline as posts and are told apart by `kind`.
 */
import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { openMember, openTitle, type TitleLink } from '@/social/openPages';
import { WatchingNowStrip } from '@/social/watchingNow/WatchingNowStrip';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { List } from '@/ui/list/List';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { radius, spacing } from '@/ui/theme/theme';

import { FeedCard } from './FeedCard';
import { FeedInsightCard } from './FeedInsightCard';
import type { FeedUser } from './posts';
import { useFeed } from './useFeed';

/** The community's posts and those of followed members. The Together tab shows it as a segment. */
export function FeedScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const feed = useFeed();
  const { tab, posts } = feed;
  // Held back while the posts load, so that no entry, insights included, appears below the
  // skeletons.
  const timeline = posts.isLoading ? [] : feed.timeline;
  const onPressTitle = (link: TitleLink) => void openTitle(navigation, link);
  const onPressUser = (user: FeedUser) => openMember(navigation, user);

  // The order of the checks matters. Posts at hand come first, so a failed refresh doesn't put an
  // error above them. For the error, `null` alone means there is none: one without a text of its
  // own still counts and gets the general message.
  function renderPlaceholder() {
    if (posts.items.length) return null;
    if (posts.isLoading) {
      return (
        <View accessible role="progressbar" aria-label={t('feed.loading')} style={styles.skeletons}>
          <Skeleton height={88} />
          <Skeleton height={120} borderRadius={radius.md} />
          <Skeleton height={88} />
        </View>
      );
    }
    if (posts.error !== null) {
      return (
        <ErrorState message={posts.error || t('feed.errors.loadFailed')} onRetry={feed.refresh} />
      );
    }
    // Part of the translation key: `foryou` leads to `feed.empty.waitingTitle`, `following` to
    // `feed.empty.followingTitle`.
    const texts = tab === 'foryou' ? 'waiting' : 'following';
    return (
      <EmptyState
        title={t(`feed.empty.${texts}Title`)}
        message={t(`feed.empty.${texts}Body`)}
        style={styles.empty}
      />
    );
  }

  // `key={tab}` mounts a new list on each switch, so the other feed doesn't inherit the scroll
  // position. The placeholder sits in the header, which keeps the watching strip above it while
  // loading, after an error and when empty. The strip's camelCase fields are renamed here to the
  // column names that the two press handlers share with the cards.
  return (
    <>
      <SegmentedBar
        variant="track"
        label={t('feed.tabs.ariaLabel')}
        segments={[
          { key: 'foryou', label: t('feed.tabs.forYou') },
          { key: 'following', label: t('feed.tabs.following') },
        ]}
        value={tab}
        onChange={feed.setTab}
        style={styles.tabs}
      />
      <List
        key={tab}
        tab="Together"
        data={timeline}
        keyExtractor={(entry) => entry.id}
        renderItem={({ item }) =>
          item.kind === 'insight' ? (
            <FeedInsightCard entry={item} onPress={onPressTitle} />
          ) : (
            <FeedCard
              post={item.post}
              viewer={feed.viewer}
              isSelf={item.post.user_id === feed.viewerId}
              isFollowing={feed.follows.get(item.post.user_id)}
              onPressUser={onPressUser}
              onPressTitle={onPressTitle}
              onChanged={feed.changePost}
              onHidden={feed.removePost}
            />
          )
        }
        ListHeaderComponent={
          <>
            {tab === 'foryou' && (
              <WatchingNowStrip
                onPressTitle={({ tmdbId, mediaType, title, posterPath, season, episode }) =>
                  onPressTitle({
                    tmdb_id: tmdbId,
                    media_type: mediaType,
                    title,
                    poster_path: posterPath,
                    season_number: season,
                    episode_number: episode,
                  })
                }
                onPressUser={({ username, displayName, avatarUrl }) =>
                  onPressUser({ username, display_name: displayName, avatar_url: avatarUrl })
                }
              />
            )}
            {renderPlaceholder()}
          </>
        }
        refreshing={posts.isRefreshing}
        onRefresh={feed.refresh}
        pages={posts}
        onEndReachedThreshold={0.4}
      />
    </>
  );
}

const styles = StyleSheet.create({
  tabs: { marginHorizontal: spacing.lg, marginBottom: spacing.md },
  skeletons: { gap: 10 },
  empty: { paddingVertical: 48 },
});
