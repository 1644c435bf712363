import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import type { TmdbEpisode } from '@/catalog/tmdbRecords';
import { captureUser } from '@/core/account/userChange';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';
import { useAction } from '@/core/writing/useAction';
import { EpisodeFeedbackSheet } from '@/feedback/full/EpisodeFeedbackSheet';
import { useFeedbackPrompt } from '@/feedback/useFeedbackPrompt';
import type { GroupItem } from '@/together/service/groupRecords';
import { listGroupItemFeedback, setItemProgress } from '@/together/service/itemProgress';

import { readOwnFeedback, markInLibrary, saveGroupFeedback } from './groupFeedback';
import { withOwnProgress } from './groupView';
import { type GroupPage, alertAndRecheck } from './useGroupPage';

export type GroupFeedback = ReturnType<typeof useGroupFeedback>;

/** The viewer's watched mark and feedback on the current title, and everyone's feedback on it. */
export function useGroupFeedback(page: GroupPage, isListShown: boolean) {
  const navigation = useNavigation();
  const item = page.currentItem;
  const [target, setTarget] = useState<{ itemId: string; episode?: TmdbEpisode } | null>(null);
  const isOpen = !!item && target?.itemId === item.id;
  const feedbackEpisode = target?.episode;

  const itemFeedback = useFocusLoad(
    () => (item ? listGroupItemFeedback(item.group_id, item.id) : []),
    {
      tag: '[together] feedback list failed:',
      key: item?.id,
      enabled: !page.isOutsider,
      gate: { ttlMs: 0, domains: ['groups', 'ratings'] },
      followsWrites: true,
      isActive: isListShown,
    },
  );
  const own = useLoad(() => item && readOwnFeedback(item, feedbackEpisode), {
    key: target,
    enabled: isOpen,
  });
  const prompt = useFeedbackPrompt({ enabled: isOpen });

  const mark = useAction(
    async (marked: GroupItem, watched: boolean) => {
      const isSameUser = captureUser();
      await setItemProgress(marked.group_id, marked.id, { watched });
      if (watched && isSameUser()) {
        void markInLibrary(marked);
        // After a slow write the user may be on another page.
        if (navigation.isFocused()) setTarget({ itemId: marked.id });
      }
    },
    {
      ...alertAndRecheck(page, 'progress'),
      optimistic: (_, watched) => page.predict({ progress: withOwnProgress(page, { watched }) }),
    },
  );

  const sheet = item && (
    <EpisodeFeedbackSheet
      visible={isOpen}
      onClose={() => setTarget(null)}
      onSave={(edits) => saveGroupFeedback(item, feedbackEpisode, edits)}
      tmdbId={item.tmdb_id}
      mediaType={item.media_type}
      titleMode={!feedbackEpisode}
      seasonNumber={feedbackEpisode?.season_number}
      episodeNumber={feedbackEpisode?.episode_number}
      showTitle={item.title}
      episodeName={feedbackEpisode?.name || item.title}
      posterPath={item.poster_path}
      initialActivity={own.data}
      promptEnabled={prompt.isEnabled}
      onTogglePrompt={prompt.toggle}
    />
  );

  return {
    sheet,
    itemFeedback,
    onToggleWatched: () => item && void mark.run(item, !page.isWatched),
    openEpisodeFeedback: (opened: TmdbEpisode) =>
      item && setTarget({ itemId: item.id, episode: opened }),
  };
}
