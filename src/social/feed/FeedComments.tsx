/*
 * Draws a post's comments in a bottom sheet, a scrolling list of rows above a composer, and
 * supplies the action button and byline the rows are built from. The list, draft, sending state
 * and errors live in the `PostComments` object passed in, so sheet and composer keep no copy of
 * them. A reply travels from a row up to the sheet, which writes a mention into that draft and
 * focuses the field through the ref it lent to the composer. Likes are handled row by row through
 * `useLike`.
 */
import { type Ref, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, type TextInput, useWindowDimensions, View } from 'react-native';

import { timeAgoLabel } from '@/catalog/englishDateLabels';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { useTranslation } from '@/i18n/useTranslation';
import { FeedAvatar } from '@/social/FeedAvatar';
import { touchSlop } from '@/ui/controls/controlLayout';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { TextField } from '@/ui/controls/TextField';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { PopScale } from '@/ui/motion/PopScale';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

import { toggleFeedCommentLike } from './feedService';
import {
  commentDirection,
  commentText,
  FEED_COMMENT_MAX,
  type FeedComment,
  type FeedUser,
  memberName,
  mentionOf,
} from './posts';
import { useLike } from './useLike';
import { isTemporary, type PostComments } from './usePostComments';

// Like the cards, comments are English in both languages.

const SHEET_SHARE = 0.52;
/** The keyboard opens once the sheet has slid in. */
const SHEET_FOCUS_MS = 280;

type ActionProps = {
  icon: IconName;
  label: string;
  /** What it acts on, to tell it from its neighbours. */
  hint: string;
  size?: number;
  /**
   * Zero, the default, is neither drawn nor read out.
   */
  count?: number;
  /**
   * Left out for actions without an on state, such as replying; their glyph stays gray.
   */
  isOn?: boolean;
  onPress: () => void;
};

/** A glyph with a count, under a post or a comment. */
export function FeedAction({
  icon,
  label,
  hint,
  size = 21,
  count = 0,
  isOn,
  onPress,
}: ActionProps) {
  const color = isOn ? 'primary' : 'gray';
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityLabel={count > 0 ? `${label}, ${count}` : label}
      accessibilityHint={hint}
      accessibilityState={{ selected: isOn }}
      hitSlop={touchSlop(size + 3)}
      onPress={onPress}
      style={styles.action}
    >
      <PopScale trigger={isOn}>
        <Icon name={icon} size={size} color={color} />
      </PopScale>
      {count > 0 && (
        <Text size={12.5} weight="700" color={color}>
          {count}
        </Text>
      )}
    </PressableScale>
  );
}

/** "Name · 5m ago". */
export function Byline({
  user,
  time,
  size,
}: {
  user: FeedUser | null;
  time: string;
  size: number;
}) {
  // The hook moves the present time on while the byline is mounted. Reading the clock once here
  // would freeze the label at its first value.
  const now = useMinuteSince(time);
  return (
    <View style={styles.byline}>
      <Text size={size} weight="800" numberOfLines={1} style={styles.name}>
        {memberName(user)}
      </Text>
      <Text size={12} color="gray">
        ·
      </Text>
      <Text latin size={12} color="gray">
        {timeAgoLabel(time, now)}
      </Text>
    </View>
  );
}

type RowProps = { comment: FeedComment; onReply: (comment: FeedComment) => void };

/**
 * The like button's key is made of the stored like state and count. When either changes, say from
 * `false-3` to `true-4`, React mounts a new button, whose state starts from the new values instead
 * of those held before. Name and age share one `accessible` view, so a screen reader takes them as
 * one element.
 */
export function FeedCommentRow({ comment, onReply }: RowProps) {
  return (
    <View style={styles.row}>
      <FeedAvatar uri={comment.user?.avatar_url} size={32} />
      <View style={styles.texts}>
        <View accessible>
          <Byline user={comment.user} time={comment.created_at} size={13} />
        </View>
        <Text style={styles.body}>{commentText(comment.body)}</Text>
        <View style={styles.actions}>
          <CommentLike
            key={`${comment.viewer_has_liked}-${comment.like_count}`}
            comment={comment}
          />
          <FeedAction
            icon="chatbubble-outline"
            label="Reply to comment"
            hint={memberName(comment.user)}
            size={16}
            onPress={() => onReply(comment)}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * For a temporary comment, `isTemporary(comment) ||` ends the press before `toggle`, so no like is
 * written for it.
 */
function CommentLike({ comment }: { comment: FeedComment }) {
  // Passes on the wanted state, not a request to flip it, as `toggleFeedCommentLike` expects.
  const like = useLike(comment, (liked) => toggleFeedCommentLike(comment.id, liked));
  return (
    <FeedAction
      icon={like.liked ? 'heart' : 'heart-outline'}
      label="Like comment"
      hint={memberName(comment.user)}
      size={16}
      count={like.count}
      isOn={like.liked}
      onPress={() => isTemporary(comment) || like.toggle()}
    />
  );
}

/**
 * The button is disabled while the draft is blank; the keyboard's send key calls `comments.send`
 * whatever the draft holds. During sending the field is read-only, so the draft can't be edited
 * under a running request.
 */
export function PostCommentComposer({
  comments,
  ref,
}: {
  comments: PostComments;
  /**
   * Handed on to the field, so that the sheet can focus it.
   */
  ref: Ref<TextInput>;
}) {
  // A browser's field ignores the isolates around a mention when it looks for its direction.
  const direction: object = { dir: commentDirection(comments.text) };
  return (
    <View>
      {comments.sendError !== null && (
        <ErrorState inline message={comments.sendError} style={styles.failure} />
      )}
      <View style={styles.composer}>
        <TextField
          ref={ref}
          {...direction}
          placeholder="Add a comment…"
          value={comments.text}
          onChangeText={comments.setText}
          maxLength={FEED_COMMENT_MAX}
          returnKeyType="send"
          onSubmitEditing={comments.send}
          readOnly={comments.isSending}
          style={styles.fill}
          boxStyle={styles.field}
        />
        <IconButton
          icon="arrow-up"
          label="Send comment"
          color="onPrimary"
          background="primary"
          busy={comments.isSending}
          disabled={!comments.text.trim()}
          onPress={comments.send}
        />
      </View>
    </View>
  );
}

type SheetProps = { visible: boolean; comments: PostComments; onClose: () => void };

export function FeedCommentSheet({ visible, comments, onClose }: SheetProps) {
  const { t } = useTranslation();
  // Follows the window when it is rotated or resized: a height of 800 gives 800 × 0.52 = 416.
  const height = Math.round(useWindowDimensions().height * SHEET_SHARE);
  const input = useRef<TextInput>(null);
  const scroller = useRef<ScrollView>(null);
  const { list, isSending } = comments;

  // Closing or unmounting before the delay is over clears the timer, so the field isn't focused,
  // and the keyboard doesn't open, for a sheet that is already on its way out.
  useEffect(() => {
    if (!visible) return;
    const timer = setTimeout(() => input.current?.focus(), SHEET_FOCUS_MS);
    return () => clearTimeout(timer);
  }, [visible]);

  function reply(comment: FeedComment) {
    comments.setText(mentionOf(comment.user));
    input.current?.focus();
  }

  // Called only while the list is empty, so a failed or running reload doesn't cover comments
  // already shown. Loading is asked before the error, so the spinner wins if both are set.
  function renderEmpty() {
    if (comments.isLoading) return <Spinner fill />;
    if (comments.error) return <ErrorState message={comments.error} onRetry={comments.reload} />;
    return <EmptyState title="No comments yet" message="Be the first to say what you think." />;
  }

  // Growing content scrolls to the end only while a comment is being sent; at other times the
  // reader's place is kept. `keyboardShouldPersistTaps="handled"` lets a press reach a row's
  // buttons while the keyboard is open, where the default would spend the first tap on closing it.
  return (
    <BottomSheet
      visible={visible}
      label={t('feed.comments.dialogLabel')}
      backdropLabel="Close comments"
      onClose={onClose}
      gap={0}
    >
      <View style={[styles.sheet, { height }]}>
        <SheetHeader
          title={list.length ? `Comments · ${list.length}` : 'Comments'}
          onClose={onClose}
        />
        <ScrollView
          ref={scroller}
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          onContentSizeChange={() => isSending && scroller.current?.scrollToEnd()}
          contentContainerStyle={styles.list}
        >
          {list.map((comment) => (
            <FeedCommentRow key={comment.id} comment={comment} onReply={reply} />
          ))}
          {!list.length && renderEmpty()}
        </ScrollView>
        <View style={styles.footer}>
          <PostCommentComposer ref={input} comments={comments} />
        </View>
      </View>
    </BottomSheet>
  );
}

/**
 * `name` may shrink, so a long name is cut while the dot and age keep their width. `list` grows to
 * the height of the scroller, which gives the spinner room to fill.
 */
const styles = StyleSheet.create({
  action: { minWidth: 44, flexDirection: 'row', alignItems: 'center', gap: 5 },
  byline: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  name: { flexShrink: 1 },
  row: { flexDirection: 'row', gap: 10 },
  texts: { flex: 1, gap: 3 },
  body: { lineHeight: 19 },
  actions: { flexDirection: 'row', marginTop: 2 },
  failure: { paddingHorizontal: 0 },
  composer: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
  field: { minHeight: 44, borderRadius: radius.pill },
  sheet: { flexShrink: 1 },
  list: { flexGrow: 1, gap: spacing.lg, paddingHorizontal: 20, paddingVertical: spacing.sm },
  footer: { paddingHorizontal: spacing.lg, paddingTop: spacing.sm },
});
