import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { getCurrentUserId, getLocalUserId, NOT_SIGNED_IN } from '@/core/account/currentUser';
import type { MediaType } from '@/core/backend/database';
import { type FocusOptions, useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { HOUR_MS, timeOrZero } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { CountedHeading } from '@/episodes/CountedHeading';
import { useTranslation } from '@/i18n/useTranslation';
import { animateListChange } from '@/ui/motion/motion';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CommentComposer, type OnComposeFocus, useDraft } from './CommentComposer';
import { CommentThread, type OnThreadOpen } from './CommentThread';
import {
  type CommentDraft,
  type CommentScope,
  DISCUSSION_PAGE_SIZE,
  loadCommentCount,
  loadPage,
  mergeById,
  postComment,
  type ShownComment,
} from './discussion';
import { useCommentFacts } from './useCommentFacts';

export type CommentsHandle = {
  /** For the page to call when it is scrolled near its end. */
  loadMoreIfNeeded: () => void;
};

type Props = Partial<CommentScope> & {
  ref?: Ref<CommentsHandle>;
  tmdbId: number;
  mediaType: MediaType;
  onComposeFocus?: OnComposeFocus;
  onThreadOpen?: OnThreadOpen;
};

/** The thought in a member's rating is a comment too. One that is posted here shows at once. */
const AFTER_RATING = {
  gate: { ttlMs: HOUR_MS, domains: ['ratings'] },
  followsWrites: true,
} satisfies FocusOptions;

/** The discussion of a title, a season or an episode. */
export function CommentsSection(props: Props) {
  const key = [props.mediaType, props.tmdbId, props.season, props.episode].join(':');
  return <Comments key={key} {...props} />;
}

function Comments({
  ref,
  tmdbId,
  mediaType,
  season = null,
  episode = null,
  onComposeFocus,
  onThreadOpen,
}: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const discussion = { tmdbId, mediaType, season, episode };
  // One failed lookup must not leave the section read-only; the backend checks each write anyway.
  const userId = useLoad(() => getCurrentUserId().catch(getLocalUserId), { initial: null }).data;
  const { readFacts, withFacts } = useCommentFacts();
  const loadNext = async ({ offset }: { offset: number }) => {
    const page = await loadPage(discussion, offset);
    readFacts(page);
    return page;
  };
  const pages = usePagedFocusLoad(loadNext, {
    ...AFTER_RATING,
    idOf: (comment) => comment.id,
    pageSize: DISCUSSION_PAGE_SIZE,
    tag: '[Comments] load failed:',
  });
  const total = useFocusLoad(() => loadCommentCount(discussion), {
    ...AFTER_RATING,
    tag: '[Comments] count failed:',
  });
  // Apart from the pages, so that they also show when the first page failed or is still loading.
  const [posted, setPosted] = useState<ShownComment[]>([]);
  const comments = mergeById(posted, pages.items)
    .sort((one, other) => timeOrZero(other.created_at) - timeOrZero(one.created_at))
    .map(withFacts);

  const failure = pages.error ?? pages.loadMoreError;
  // Scrolling calls for more many times a second, and each reload would replace the one before it.
  const retry = useAction(pages.reload);
  const loadMoreIfNeeded = () => void (pages.error === null ? pages.loadMore() : retry.run());
  useImperativeHandle(ref, () => ({ loadMoreIfNeeded }));

  async function post(sent: CommentDraft, parentId?: string) {
    if (!userId) throw new Error(NOT_SIGNED_IN);
    const comment = await postComment(userId, discussion, sent, parentId);
    animateListChange();
    total.setData((count) => count + 1);
    return comment;
  }

  const draft = useDraft(async (sent) => {
    const comment = await post(sent);
    setPosted((earlier) => [comment, ...earlier]);
  }, '[Comments] post failed:');

  return (
    <View style={styles.section}>
      <CountedHeading title={t('showDetail.comments.title')} count={total.data} level={3} />
      {comments.map((comment, index) => (
        <View key={comment.id} style={index > 0 && styles.divided}>
          <CommentThread
            comment={comment}
            userId={userId}
            postReply={post}
            onComposeFocus={onComposeFocus}
            onOpen={onThreadOpen}
          />
        </View>
      ))}
      {(pages.isLoading || pages.isLoadingMore) && <Spinner color="ink" style={styles.note} />}
      {failure !== null && (
        <ErrorState inline={comments.length > 0} message={failure} onRetry={loadMoreIfNeeded} />
      )}
      {!pages.isLoading && failure === null && !comments.length && (
        <EmptyState message={t('showDetail.comments.empty')} style={styles.note} />
      )}
      <View style={styles.divided}>
        <CommentComposer
          draft={draft}
          placeholder={t('showDetail.comments.writeComment')}
          sendLabel={t('showDetail.comments.postAria')}
          maxHeight={110}
          disabled={!userId}
          onFocus={onComposeFocus}
        />
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    section: { gap: spacing.md },
    divided: {
      paddingTop: spacing.md,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.border,
    },
    note: { marginVertical: spacing.lg, paddingTop: 0 },
  });
