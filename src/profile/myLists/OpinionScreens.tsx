import { useNavigation } from '@react-navigation/native';
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';

import { epCode } from '@/catalog/episodeKeys';
import { getCurrentUserId } from '@/core/account/currentUser';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { localizedActivityTimeLabel } from '@/i18n/dateLabels';
import { leadingCode } from '@/i18n/leadingCode';
import type { Translate } from '@/i18n/textKeys';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { Text } from '@/ui/Text';

import { MY_LIST_TTL_MS, MyListPage } from './MyListPage';
import { getMyComments, getMyVotes, type MyCommentEntry, type MyVoteEntry } from './profileLists';
import { TitleCard } from './TitleCard';

const PAGE_SIZE = 50;

type Opinion = MyCommentEntry | MyVoteEntry;

function useOpinions<Item extends Opinion>(
  read: (userId: string | null, page: { limit: number; offset: number }) => Promise<Item[]>,
) {
  return usePagedFocusLoad(
    async ({ offset }) => read(await getCurrentUserId(), { limit: PAGE_SIZE, offset }),
    {
      tag: '[profileData] list load failed:',
      pageSize: PAGE_SIZE,
      idOf: (item) => item.id,
      gate: { ttlMs: MY_LIST_TTL_MS, domains: ['ratings', 'comments'] },
      followsWrites: true,
    },
  );
}

/** Every comment that the user wrote, newest first. */
export function MyCommentsScreen() {
  const { t } = useTranslation();
  const { rtl } = useI18nLayout();
  const comments = useOpinions(getMyComments);
  return (
    <MyListPage
      title={t('comments.title')}
      icon="chatbubble-outline"
      emptyText={t('comments.empty')}
      items={comments.items}
      load={comments}
      renderItem={(comment) => {
        const code = epCode(comment.season, comment.episode);
        return (
          <OpinionCard
            opinion={comment}
            icon="chatbubble-outline"
            scope={code && leadingCode(code, rtl)}
            at={comment.created_at}
          >
            <Text size={13} numberOfLines={3} style={styles.body}>
              {comment.body}
            </Text>
          </OpinionCard>
        );
      }}
    />
  );
}

function voteScope(t: Translate, vote: MyVoteEntry, rtl: boolean): string | null {
  if (vote.kind === 'title') return null;
  const code = epCode(vote.season, vote.episode);
  return code ? t('common.episodeWithCode', { code: leadingCode(code, rtl) }) : t('common.episode');
}

/** Every title score and episode rating that the user gave, newest first. */
export function MyVotesScreen() {
  const { t } = useTranslation();
  const { rtl } = useI18nLayout();
  const votes = useOpinions(getMyVotes);
  return (
    <MyListPage
      title={t('votes.title')}
      icon="star-outline"
      emptyText={t('votes.empty')}
      items={votes.items}
      load={votes}
      renderItem={(vote) => (
        <OpinionCard
          opinion={vote}
          icon="star-outline"
          scope={voteScope(t, vote, rtl)}
          at={vote.voted_at}
          trailing={
            <Text latin variant="title" color="primary">
              {vote.score}
              <Text variant="caption" color="gray">
                {' / 10'}
              </Text>
            </Text>
          }
        />
      )}
    />
  );
}

type CardProps = Pick<ComponentProps<typeof TitleCard>, 'icon' | 'trailing' | 'children'> & {
  opinion: Opinion;
  /** The part of the title that it is about; null for the whole. */
  scope: string | null;
  at: string | null;
};

function OpinionCard({ opinion, scope, at, ...card }: CardProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const now = useMinuteSince(at);
  const { tmdb_id, media_type, poster_path } = opinion;
  const title = opinion.title ?? undefined;
  const mediaLabel = t(media_type === 'movie' ? 'home.movie' : 'home.tvShow');
  return (
    <TitleCard
      {...card}
      posterPath={poster_path}
      title={title || mediaLabel}
      subLine={[scope ?? mediaLabel, localizedActivityTimeLabel(t, at, now)]
        .filter(Boolean)
        .join(' · ')}
      onPress={() =>
        navigation.navigate('ShowDetail', {
          result: { id: tmdb_id, media_type, title, name: title, poster_path },
        })
      }
    />
  );
}

const styles = StyleSheet.create({ body: { lineHeight: 18 } });
