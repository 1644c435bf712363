import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { useAction } from '@/core/writing/useAction';
import { localizedTimeAgoLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/useTranslation';
import { touchSlop } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { animateListChange } from '@/ui/motion/motion';
import { PopScale } from '@/ui/motion/PopScale';
import { Avatar } from '@/ui/pictures/Avatar';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CommentComposer, type OnComposeFocus, useDraft } from './CommentComposer';
import {
  type CommentDraft,
  loadReplies,
  mergeById,
  setLiked,
  type ShownComment,
  type TitleComment,
  withOwnLike,
} from './discussion';
import { useCommentFacts } from './useCommentFacts';

const ACTION_SLOP = touchSlop(24, 28);

/** Receives the thread once its replies are there, so that the page can bring them into view. */
export type OnThreadOpen = (thread: View) => void;

type Props = {
  comment: ShownComment;
  /** Null makes it read-only. */
  userId: string | null;
  postReply: (draft: CommentDraft, parentId: string) => Promise<ShownComment>;
  onComposeFocus?: OnComposeFocus;
  onOpen?: OnThreadOpen;
};

/** A top-level comment, with its replies on demand. */
export function CommentThread({ comment, userId, postReply, onComposeFocus, onOpen }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const thread = useRef<View>(null);
  const [isOpen, setOpen] = useState(false);
  // Kept apart: a posted reply must neither pass for the whole thread nor be lost to a late read.
  const [loaded, setLoaded] = useState<TitleComment[] | null>(null);
  const [posted, setPosted] = useState<ShownComment[]>([]);
  const { readFacts, withFacts } = useCommentFacts();
  const load = useAction(() => loadReplies(comment.id), {
    tag: '[Comments] replies fetch failed:',
    onSuccess(replies) {
      setLoaded(replies);
      readFacts(replies);
    },
  });
  const draft = useDraft(async (sent) => {
    const reply = await postReply(sent, comment.id);
    setPosted((earlier) => [...earlier, reply]);
    setOpen(true);
  }, '[Comments] reply failed:');

  async function toggleReplies() {
    animateListChange();
    setOpen(!isOpen);
    if (isOpen) return;
    if (!loaded) await load.run();
    if (thread.current) onOpen?.(thread.current);
  }

  const replies = mergeById(loaded ?? [], posted).map(withFacts);
  const hint = comment.author?.username ?? undefined;
  return (
    <View ref={thread} collapsable={false} style={styles.thread}>
      <CommentRow comment={comment} userId={userId}>
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={t('showDetail.comments.reply')}
          accessibilityHint={hint}
          accessibilityState={{ expanded: isOpen }}
          hitSlop={ACTION_SLOP}
          onPress={toggleReplies}
          style={styles.action}
        >
          <Icon name="chatbubble-outline" size={14} color="gray" />
          <Text variant="caption" color="gray">
            {t('showDetail.comments.reply')}
          </Text>
        </PressableScale>
      </CommentRow>
      {/* Hidden rather than unmounted: the replies hold their likes. */}
      {(isOpen || replies.length > 0) && (
        <View style={[styles.replies, !isOpen && styles.closed]}>
          {load.isBusy && <Spinner color="gray" />}
          {load.error !== null && (
            <ErrorState inline message={load.error} onRetry={load.run} style={styles.failure} />
          )}
          {replies.map((reply) => (
            <CommentRow key={reply.id} comment={reply} userId={userId} />
          ))}
          {isOpen && !!userId && (
            <CommentComposer
              draft={draft}
              placeholder={t('showDetail.comments.writeReply')}
              sendLabel={t('showDetail.comments.post')}
              maxHeight={90}
              onFocus={onComposeFocus}
            />
          )}
        </View>
      )}
    </View>
  );
}

type RowProps = Pick<Props, 'comment' | 'userId'> & { children?: ReactNode };

/** A comment or reply with its like button; the children stand beside that. */
function CommentRow({ comment, userId, children }: RowProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { author } = comment;
  // Blank until the author is known.
  const name =
    author === undefined ? ' ' : author?.username || t('showDetail.comments.vondrelUser');
  /** The user's own tap, which lies over the likes as they were read. */
  const [isLiked, setLiking] = useState<boolean | null>(null);
  const ownLike = userId && isLiked !== null ? { userId, isLiked } : undefined;
  const likedBy = withOwnLike(comment.likedBy ?? [], ownLike);
  // Blank until the likes are known, too.
  const likeCount = comment.likedBy && likedBy.length;
  const likedByMe = !!userId && likedBy.includes(userId);
  const toggleLike = useAction((id: string) => setLiked(id, comment.id, !likedByMe), {
    tag: '[Comments] like toggle failed:',
    optimistic() {
      setLiking(!likedByMe);
      return () => setLiking(isLiked);
    },
  });
  const tint = likedByMe ? 'primary' : 'gray';
  const now = useMinuteSince(comment.created_at);

  return (
    <View style={styles.row}>
      <Avatar uri={author?.avatar_url} name={name} size={comment.parent_id ? 28 : 34} />
      <View style={styles.texts}>
        <View accessible style={styles.header}>
          <Text size={13} weight="700" numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <Text size={11} weight="400" color="gray">
            {localizedTimeAgoLabel(t, comment.created_at, now)}
          </Text>
        </View>
        <Text weight="400" style={styles.body}>
          {comment.body}
        </Text>
        <View style={styles.actions}>
          <PressableScale
            accessibilityRole="button"
            accessibilityLabel={[
              t(`showDetail.comments.${likedByMe ? 'unlike' : 'like'}`),
              ...(likeCount === undefined ? [] : [likeCount]),
            ].join(', ')}
            accessibilityHint={name}
            disabled={!userId || toggleLike.isBusy}
            hitSlop={ACTION_SLOP}
            onPress={() => userId && toggleLike.run(userId)}
            style={styles.action}
          >
            <Icon name={likedByMe ? 'heart' : 'heart-outline'} size={15} color={tint} />
            {/* The first count does not pop. */}
            <PopScale key={String(!comment.likedBy)} trigger={likeCount}>
              <Text variant="caption" color={tint}>
                {likeCount}
              </Text>
            </PopScale>
          </PressableScale>
          {children}
        </View>
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    thread: { gap: spacing.md },
    replies: {
      gap: spacing.md,
      marginStart: 16,
      paddingStart: spacing.lg,
      borderStartWidth: 1,
      borderColor: colors.border,
    },
    closed: { display: 'none' },
    failure: { paddingHorizontal: 0, paddingBottom: 0 },
    row: { flexDirection: 'row', gap: 10 },
    texts: { flex: 1, gap: 3 },
    header: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    name: { flexShrink: 1 },
    body: { lineHeight: 20 },
    actions: { flexDirection: 'row', gap: spacing.xl },
    action: { minHeight: 24, flexDirection: 'row', alignItems: 'center', gap: 5 },
  });
