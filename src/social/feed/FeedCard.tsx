/*
 * Draws one feed post: its author, activity and poster and, for posts of the source `feed_post`,
 * the like and comment controls. The post and the follow state come from the parent, and presses
 * and saved changes go back to it through the callbacks in the props. One comments hook serves the
 * preview, the inline input and the sheet. The number of comments decides where a new one is
 * written: inline up to the preview size, in the sheet beyond it.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { unwrap } from '@/core/backend/result';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { isLayoutRightToLeft } from '@/platform/layoutDirection';
import { FeedAvatar } from '@/social/FeedAvatar';
import { setFollowing } from '@/social/follows/follows';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  Byline,
  PostCommentComposer,
  FeedAction,
  FeedCommentRow,
  FeedCommentSheet,
} from './FeedComments';
import { deleteFeedPost, toggleFeedLike } from './feedService';
import {
  feedActivityHeadline,
  feedActivityText,
  type FeedPost,
  type FeedUser,
  formatReactionLine,
  memberName,
  mentionOf,
} from './posts';
import { useLike } from './useLike';
import { usePostComments } from './usePostComments';

/** With more comments than this, the sheet takes over from the inline input. */
const PREVIEW_SIZE = 3;
/**
 * The wait between a request for the inline input and its focus; the first request is also what
 * mounts the input.
 */
const INLINE_FOCUS_MS = 80;
/** Away from the avatar, which is a button too. */
const BADGE_SLOP = { bottom: 24, [isLayoutRightToLeft() ? 'left' : 'right']: spacing.sm };

type Props = {
  post: FeedPost;
  viewer: FeedUser | null;
  /**
   * True leaves out the follow badge and adds the More button.
   */
  isSelf: boolean;
  /** Undefined while it is unknown. */
  isFollowing: boolean | undefined;
  onPressUser: (user: FeedUser) => void;
  onPressTitle: (post: FeedPost) => void;
  /** After a like or a comment was saved. */
  onChanged: (postId: string, change: Partial<FeedPost>, reloads?: boolean) => void;
  onHidden: (postId: string) => void;
};

/** One post. Its texts are English in both languages. */
export function FeedCard(props: Props) {
  const { post, isSelf, isFollowing, onPressUser, onPressTitle } = props;
  const styles = useStyles(getStyles);
  const { t } = useTranslation();
  const { user } = post;
  // Stands after the hooks, which must run in the same order on each render. Further down, a post
  // without `tmdb_id` gets a body that cannot be pressed, and a missing `source` counts as
  // `feed_post`, so such a post has the responses.
  if (!user) return null;
  return (
    <View role="article" style={styles.card}>
      <View style={styles.avatar}>
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={t('watchingNow.openUser', { name: memberName(user) })}
          onPress={() => onPressUser(user)}
        >
          <FeedAvatar uri={user.avatar_url} size={38} />
        </PressableScale>
        {!isSelf && !!user.id && isFollowing !== undefined && (
          <FeedFollowBadge userId={user.id} name={memberName(user)} following={isFollowing} />
        )}
      </View>
      <View style={styles.column}>
        <PressableScale
          accessibilityRole="link"
          scaleTo={1}
          onPress={() => onPressUser(user)}
          outerStyle={styles.start}
        >
          <Byline user={user} time={post.created_at} size={14} />
        </PressableScale>
        {post.tmdb_id ? (
          <PressableScale
            accessibilityRole="link"
            hitSlop={0}
            scaleTo={0.99}
            onPress={() => onPressTitle(post)}
          >
            <PostBody post={post} />
          </PressableScale>
        ) : (
          <PostBody post={post} />
        )}
        {(post.source ?? 'feed_post') === 'feed_post' && <PostResponses {...props} />}
      </View>
    </View>
  );
}

type BadgeProps = {
  userId: string;
  name: string;
  following: boolean;
};

/**
 * Icon, label and colours follow the `following` prop, so they change when the parent passes a new
 * state. A press asks for the opposite of the state shown, and the button is disabled while that
 * request is busy.
 */
function FeedFollowBadge({ userId, name, following }: BadgeProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const follow = useAction((wanted: boolean) => setFollowing(userId, wanted), {
    tag: '[feed] follow failed:',
  });
  return (
    <IconButton
      icon={following ? 'checkmark' : 'add'}
      label={`${t(following ? 'feed.actions.unfollow' : 'feed.actions.follow')} ${name}`}
      size={18}
      iconSize={13}
      color={following ? 'primary' : 'onPrimary'}
      background={following ? 'card' : 'primary'}
      hitSlop={BADGE_SLOP}
      disabled={follow.isBusy}
      onPress={() => follow.run(!following)}
      style={styles.badge}
    />
  );
}

function PostBody({ post }: { post: FeedPost }) {
  const styles = useStyles(getStyles);
  const { verb, title, suffix, isList } = feedActivityHeadline(post);
  // A suffix that begins like "S2" goes on a line of its own under the title; one like "Season 2"
  // fails the test and follows the title in the same text.
  const isEpisode = /^S\d/.test(suffix ?? '');
  // A missing rating or an empty reaction line drops out, so no stray dot remains. The render step
  // below makes the spaces inside each part non-breaking and leaves those around the dot: "⭐ 8/10
  // · …" can wrap beside the dot but not after the star.
  const meta = [post.rating && `⭐ ${post.rating}/10`, formatReactionLine(post.reactions)]
    .filter(Boolean)
    .join(' · ');
  const thought = post.thought?.trim();
  return (
    <View style={styles.body}>
      <View style={styles.column}>
        <Text latin size={14} color="gray" numberOfLines={4}>
          {`${verb} `}
          <Text weight="800" color="ink">
            {title}
          </Text>
          {!!suffix && !isEpisode && ` ${suffix}`}
        </Text>
        {isEpisode && (
          <Text latin size={12.5} color="gray" numberOfLines={1}>
            {suffix}
          </Text>
        )}
        {isList && (
          <View style={styles.posters}>
            {post.list_poster_paths?.slice(0, 4).map((path, index) => (
              <Poster
                key={index}
                uri={posterUrl(path, 'w92')}
                width={32}
                radius={4}
                fallback={null}
              />
            ))}
          </View>
        )}
        {!!meta && (
          <Text latin size={12.5} weight="600" numberOfLines={2}>
            {/* An emoji stays on one line with its label. */}
            {meta.replace(/([^·]) (?!·)/g, '$1\u00a0')}
          </Text>
        )}
        {!!thought && (
          <Text size={14} style={styles.thought}>
            {thought}
          </Text>
        )}
      </View>
      {!isList && !!post.poster_path && (
        <Poster uri={posterUrl(post.poster_path, 'w185')} width={72} height={108} radius={8} />
      )}
    </View>
  );
}

/** The action row, the latest comments and the ways to add one. */
function PostResponses({ post, viewer, isSelf, onChanged, onHidden }: Props) {
  const styles = useStyles(getStyles);
  const [isMenuOpen, setMenuOpen] = useState(false);
  const [isSheetOpen, setSheetOpen] = useState(false);
  /** Counts the requests to write inline; each moves the focus there. */
  const [inlineRequests, setInlineRequests] = useState(0);
  const input = useRef<TextInput>(null);
  // The change is empty: the parent learns that a like was saved but gets no new count from here.
  const like = useLike(
    post,
    (liked) => toggleFeedLike(post.id, liked),
    () => onChanged(post.id, {}),
  );
  // Reports one more than the count in the post prop, with `reloads` false while the sheet is
  // open.
  const comments = usePostComments(post, viewer, () =>
    onChanged(post.id, { comment_count: post.comment_count + 1 }, !isSheetOpen),
  );
  // The "Hide from Feed" button runs this deletion. The optimistic step just closes the menu; the
  // parent is told in `onSuccess`.
  const hide = useAction(async () => unwrap(await deleteFeedPost(post.id)), {
    tag: '[feed] hide failed:',
    optimistic: () => setMenuOpen(false),
    onSuccess: () => onHidden(post.id),
  });
  // With 3 comments writing stays inline. With 4 the inline input goes away, the link to all
  // comments appears and writing opens the sheet.
  const overflows = comments.count > PREVIEW_SIZE;
  const hint = feedActivityText(post);

  // A count and not a flag, so a second request runs the effect again while the input is already
  // shown. The initial 0 must not take the focus. The cleanup cancels a pending focus on a newer
  // request or on unmount, and `?.` covers an input that has gone by the time the timer fires.
  useEffect(() => {
    if (!inlineRequests) return;
    const timer = setTimeout(() => input.current?.focus(), INLINE_FOCUS_MS);
    return () => clearTimeout(timer);
  }, [inlineRequests]);

  function showSheet(isOpen: boolean) {
    setSheetOpen(isOpen);
    // Closing discards the draft. Opening keeps it, so a mention that `write` set just before
    // survives.
    if (!isOpen) comments.setText('');
    void comments.reload();
  }

  // A reply passes a mention, which replaces the draft; the Comment button passes nothing and
  // leaves the draft as it is. Press handlers call this as `() => write()`, since passing it
  // directly would hand over the press event as the mention.
  function write(mention?: string) {
    if (mention !== undefined) comments.setText(mention);
    if (overflows) showSheet(true);
    else setInlineRequests(inlineRequests + 1);
  }

  // The inline composer and the sheet get the same `comments` object, so a draft begun in one is
  // there in the other. The preview takes the last three of its list.
  return (
    <View style={styles.responses}>
      <View style={styles.actions}>
        <FeedAction
          icon={like.liked ? 'heart' : 'heart-outline'}
          label="Like"
          hint={hint}
          count={like.count}
          isOn={like.liked}
          onPress={like.toggle}
        />
        <FeedAction
          icon="chatbubble-outline"
          label="Comment"
          hint={hint}
          count={comments.count}
          onPress={() => write()}
        />
        {isSelf && (
          <FeedAction
            icon="ellipsis-horizontal"
            label="More"
            hint={hint}
            onPress={() => setMenuOpen(!isMenuOpen)}
          />
        )}
        {isMenuOpen && (
          <Button
            variant="link"
            size="small"
            color="gray"
            label="Hide from Feed"
            onPress={() => hide.run()}
          />
        )}
      </View>
      {comments.count > 0 && (
        <Text variant="caption" color="gray">
          Comments
        </Text>
      )}
      {comments.list.slice(-PREVIEW_SIZE).map((comment) => (
        <FeedCommentRow
          key={comment.id}
          comment={comment}
          onReply={({ user }) => write(mentionOf(user))}
        />
      ))}
      {overflows && (
        <Button
          variant="link"
          size="small"
          label={`View all ${comments.count} comments`}
          hitSlop={6}
          onPress={() => write()}
          style={styles.start}
        />
      )}
      {inlineRequests > 0 && !overflows && <PostCommentComposer ref={input} comments={comments} />}
      <FeedCommentSheet
        visible={isSheetOpen}
        comments={comments}
        onClose={() => showSheet(false)}
      />
    </View>
  );
}

/**
 * `avatar` aligns to the start to keep its box as tall as the picture; stretched to the row's
 * height, it would carry the absolutely placed `badge` to the bottom of the post. `end` follows
 * the layout direction, which puts the badge on the side where `BADGE_SLOP` extends. `start` keeps
 * a press area as narrow as its content.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      gap: spacing.md,
      paddingVertical: 14,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
    },
    avatar: { alignSelf: 'flex-start' },
    badge: { position: 'absolute', end: -4, bottom: -4, borderWidth: 1, borderColor: colors.bg },
    column: { flex: 1, gap: spacing.xs },
    start: { alignSelf: 'flex-start', maxWidth: '100%' },
    body: { flexDirection: 'row', gap: spacing.md },
    posters: { flexDirection: 'row', gap: 6, marginTop: 2 },
    thought: { marginTop: 2, lineHeight: 20 },
    responses: { gap: spacing.md, marginTop: 6 },
    actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  });
